import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { block } from '@/audience/relations';
import { useMove } from '@/core/navigation/move';
import { useOnScreenLeft } from '@/core/navigation/useOnScreenLeft';
import { fullName } from '@/core/people/person';
import { session } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Delete } from '@/core/ui/Delete';
import { Icon } from '@/core/ui/Icon';
import { Report } from '@/core/ui/report/Report';
import { tellFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';

type Props = { partner: { user_id: number; user_surname?: string; user_name?: string } };

/** Blocks the partner, or reports the partner or the conversation. */
export function PrivacyAndSupport({ partner }: Props) {
  const text = useText();
  const { accent } = useTheme();
  const { navigate } = useMove();
  const [open, setOpen] = useState<'block' | 'person' | 'conversation' | null>(null);
  const { mutate, reset } = useMutation({
    mutationFn: () => block(partner.user_id),
    onError: tellFailure,
  });
  useOnScreenLeft(reset); // a late answer pulls nobody back
  const name = fullName(partner);
  const close = () => setOpen(null);

  function showBlocked() {
    const { user_id, user_surname, user_name } = session.state().user;
    navigate('Audience', { user_id, user_surname, user_name, sourceFrom: 'oneToOneProfil/block' });
  }

  const [blockText, reportText] = [text('oneToOneProfil:block'), text('oneToOneProfil:report')];
  return (
    <View style={styles.section}>
      <Text role="heading" type="heading" color={accent}>
        {text('oneToOneProfil:privacySupport')}
      </Text>
      <Offer icon="slash" button={blockText} text={`${blockText} ${name}`} onPress={() => setOpen('block')} />
      <Offer icon="flag" button={reportText} text={`${reportText} ${name}`} onPress={() => setOpen('person')} />
      <Offer
        icon="flag"
        button={reportText}
        text={text('oneToOneProfil:somethingWrong')}
        onPress={() => setOpen('conversation')}
      />
      <Delete
        title={`${text('oneToOneProfil:delete')} ${name} ?`}
        deleteModal={open === 'block'}
        setDeleteModal={close}
        onConfirm={(done) => mutate(undefined, { onSuccess: showBlocked, onSettled: done })}
      />
      <Report
        type="conversation"
        {...(open === 'person' ? partner : { user_id: partner.user_id })}
        reportModal={open === 'person' || open === 'conversation'}
        setReportModal={close}
      />
    </View>
  );
}

type OfferProps = { icon: 'slash' | 'flag'; button: string; text: string; onPress: () => void };

function Offer({ icon, button, text, onPress }: OfferProps) {
  const { quiet } = useTheme();
  return (
    <View style={styles.offer}>
      <Button
        text={button}
        icon={() => <Icon name={icon} size={16} color={color.white} />}
        onPress={onPress}
        style={styles.button}
      />
      <Text color={quiet} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: space.s },
  offer: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  button: { width: 'auto', minWidth: wp(140) },
  text: { flex: 1 },
});
