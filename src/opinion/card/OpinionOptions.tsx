import type { Dispatch, SetStateAction } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Delete } from '@/core/ui/Delete';
import { Dialog } from '@/core/ui/Dialog';
import { Report } from '@/core/ui/report/Report';
import { showFailure, showDefaultFailure } from '@/core/ui/showFailure';
import { Spinner } from '@/core/ui/Spinner';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { deleteOpinion, hideOpinion, setAuthorMuted, setPinned, showOpinionAgain } from './actions';
import { type MenuTask, OptionsMenu } from './OptionsMenu';
import type { HeaderSetting } from './cardSetting';
import { useLeaveDetail } from './useLeaveDetail';

/** What of the options lies over the screen: one thing at a time. */
export type OptionsStep = 'menu' | 'waiting' | Exclude<MenuTask, 'unpin' | 'hide' | 'showAgain'>;

type Props = {
  opinion: OpinionRecord;
  setting: HeaderSetting;
  step: OptionsStep;
  setStep: Dispatch<SetStateAction<OptionsStep | undefined>>;
};

/** The menu of an opinion, and the questions that follow its entries. */
export function OpinionOptions({ opinion, setting, step, setStep }: Props) {
  const text = useText();
  const { quiet } = useTheme();
  const leaveDetail = useLeaveDetail();

  // A late answer doesn't close what was opened since.
  const end = (ended: OptionsStep) => setStep((current) => (current === ended ? undefined : current));
  const close = () => end(step);
  const tell = (failure: unknown) => showFailure(failure, text('opinionHeader:AnErrorHasOccurred'));
  const leave = () => {
    if (setting.isDetail && !setting.is_share_opinion) leaveDetail();
  };

  function pin(isPinned: boolean) {
    setStep('waiting');
    void setPinned(opinion, isPinned)
      .catch(tell)
      .finally(() => end('waiting'));
  }

  const askToHide = () =>
    showAlert('Confirmation', text('opinionHeader:muetOpinion'), {
      buttons: [
        { text: text('opinion:cancel'), style: 'cancel' },
        { text: text('opinion:confirm'), onPress: () => hideOpinion(opinion).then(leave, tell) },
      ],
    });

  function begin(errand: MenuTask) {
    if (errand === 'unpin') pin(false);
    else if (errand === 'hide') askToHide();
    else if (errand === 'showAgain') showOpinionAgain(opinion).catch(tell);
    else setStep(errand);
  }

  const question = (title: string, work: () => Promise<unknown>) => (
    <Delete deleteModal title={title} setDeleteModal={close} onConfirm={(done) => work().finally(done)} />
  );

  switch (step) {
    case 'menu':
      return <OptionsMenu opinion={opinion} setting={setting} onClose={close} onErrand={begin} />;
    case 'report':
      return <Report reportModal type="opinion" post_id={opinion.sond_id} setReportModal={close} />;
    case 'muteAuthor':
      return question(text('opinionHeader:muteUser'), () => setAuthorMuted(opinion, true).catch(tell));
    case 'unMuteAuthor':
      return question(text('opinionHeader:unMuteUser'), () => setAuthorMuted(opinion, false).catch(tell));
    case 'delete':
      return question(text('opinionHeader:deleteOpinion'), () =>
        deleteOpinion(opinion).then(leave, showDefaultFailure),
      );
    case 'pin':
      return (
        <Dialog
          open
          title={text('opinionHeader:pinOpinionToProfile')}
          onClose={close}
          actions={
            <>
              <Button text={text('opinionHeader:cancel')} look="plain" onPress={close} />
              <Button text={text('opinionHeader:pin')} onPress={() => pin(true)} />
            </>
          }
        >
          <Text color={quiet} style={styles.centred}>
            {text('opinionHeader:thisWillAppearAtTheTopOfYourProfile')}
          </Text>
        </Dialog>
      );
    case 'waiting':
      return (
        <Dialog open label={text('opinionHeader:pleaseWait')} closesByTapBeside={false} onClose={close}>
          <View style={styles.waiting}>
            <Spinner />
            <Text>{text('opinionHeader:pleaseWait')}</Text>
          </View>
        </Dialog>
      );
  }
}

const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  waiting: { flexDirection: 'row', alignItems: 'center', gap: space.m },
});
