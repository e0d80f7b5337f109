import { useSession } from '@/core/session/session';
import { sendReport } from '@/core/ui/report/sendReport';
import { Screen } from '@/core/ui/Screen';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { Intro, layout } from '../layout';
import { useAlertThenClose } from '../useAlertThenClose';
import { Reasons } from './Reasons';

const reasons: TextKey[] = [
  'profilParam:iFoundaPostMessageorEventThatiDidnCreate',
  'profilParam:someoneElseGotIntoMyAccountWithoutMyPermission',
  'profilParam:iFoundAnAccountWhichUsesMyNameOrPhoto',
  'profilParam:peopleCanSeeThingsThatsiThoughtWerePrivate',
  'profilParam:idonttSeeTheRightOptionOnThisList',
];

export function ProfilAccountHaked() {
  const text = useText();
  const inLanguage = useInLanguage();
  const alertThenClose = useAlertThenClose();
  const user_id = useSession((state) => state.user.user_id);
  const info = text('profilParam:ifYouThinkYourAccountHasHeenHackedWeHelpYouLogBack');

  // The back end has no endpoint for this, so it is sent as a report about the opinion "1".
  const handleReport = (reason: string) =>
    sendReport({ type: 'opinion', user_id, post_id: '1', reasons: reason, info }).then(
      () => alertThenClose(text('profilParam:accountRecoveryRequest'), info),
      showDefaultFailure,
    );

  return (
    <Screen title={text('profilParam:reportHackedAccount')} scroll style={layout.page}>
      <Intro
        title={inLanguage('Demande de récupération de compte', 'Account recovery request')}
        text={text('profilParam:ifYouBelieveYourAccountHasBeenHacked')}
        isBold
      />
      <Reasons reasons={reasons} onConfirm={handleReport} />
    </Screen>
  );
}
