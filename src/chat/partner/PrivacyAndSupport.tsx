import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BlockDialog } from '@/audience/BlockDialog';
import { fullName } from '@/core/people/person';
import { color } from '@/core/theme/color';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Icon } from '@/core/ui/Icon';
import { Report } from '@/core/ui/report/Report';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';

type Props = { partner: { user_id: number; user_surname?: string; user_name?: string } };

/** Blocks the partner, or reports the partner or the conversation. */
export function PrivacyAndSupport({ partner }: Props) {
  const text = useText();
  const { accent } = useTheme();
  const [open, setOpen] = useState<'block' | 'person' | 'conversation' | null>(null);
  const name = fullName(partner);
  const close = () => setOpen(null);

  const [blockText, reportText] = [text('oneToOneProfil:block'), text('oneToOneProfil:report')];
  return (
    <View style={styles.section}>
      <Text role="heading" type="heading" color={accent}>
        {text('oneToOneProfil:privacySupport')}
      </Text>
      <ActionRow icon="slash" button={blockText} text={`${blockText} ${name}`} onPress={() => setOpen('block')} />
      <ActionRow icon="flag" button={reportText} text={`${reportText} ${name}`} onPress={() => setOpen('person')} />
      <ActionRow
        icon="flag"
        button={reportText}
        text={text('oneToOneProfil:somethingWrong')}
        onPress={() => setOpen('conversation')}
      />
      <BlockDialog
        user_id={partner.user_id}
        title={`${text('oneToOneProfil:delete')} ${name} ?`}
        open={open === 'block'}
        onClose={close}
        sourceFrom="oneToOneProfil/block"
      />
      <Report
        type="conversation"
        // Without a name, the title of the dialog mentions the conversation.
        {...(open === 'person' ? partner : { user_id: partner.user_id })}
        reportModal={open === 'person' || open === 'conversation'}
        setReportModal={close}
      />
    </View>
  );
}

type ActionRowProps = { icon: 'slash' | 'flag'; button: string; text: string; onPress: () => void };

function ActionRow({ icon, button, text, onPress }: ActionRowProps) {
  const { quiet } = useTheme();
  return (
    <View style={styles.actionRow}>
      <Button
        text={button}
        label={text}
        icon={() => <Icon name={icon} size={16} color={color.white} />}
        onPress={onPress}
        style={styles.button}
      />
      <Text aria-hidden color={quiet} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: space.s },
  actionRow: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  button: { width: 'auto', minWidth: wp(140) },
  text: { flex: 1 },
});
