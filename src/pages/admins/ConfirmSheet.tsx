import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/core/people/Avatar';
import { fullName, type Person } from '@/core/people/person';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { picture_men } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';

type Props = {
  open: boolean;
  onClose: () => void;
  /** The account that the question is about. */
  account: Person;
  question: string;
  isSending: boolean;
  onConfirm: () => void;
  /** Shown between the question and the buttons. */
  children?: ReactNode;
};

/** Asks for confirmation before a moderation request is sent or accepted. */
export function ConfirmSheet({ open, onClose, account, question, isSending, onConfirm, children }: Props) {
  const text = useText();
  const { quiet } = useTheme();
  return (
    <Sheet open={open} onClose={onClose} label={fullName(account)}>
      <View style={styles.content}>
        <Avatar person={account} placeholder={picture_men} style={styles.picture} />
        <View>
          <Text type="lead" weight="700" style={styles.centred}>
            {fullName(account)}
          </Text>
          {!!account.user_username && (
            <Text type="note" weight="500" color={quiet} style={styles.centred}>
              @{account.user_username}
            </Text>
          )}
        </View>
        <Text style={styles.centred}>{question}</Text>
        {children}
        <View>
          <Button text={text('profilParam:confirm')} disabled={isSending} onPress={onConfirm} style={styles.button} />
          <Button text={text('profilParam:cancel')} variant="outlined" onPress={onClose} style={styles.button} />
        </View>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.m, paddingHorizontal: space.overlayEdge },
  picture: { width: wp(80), alignSelf: 'center' },
  centred: { textAlign: 'center' },
  button: { width: '100%' },
});
