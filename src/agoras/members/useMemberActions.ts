import { useNavigation } from '@react-navigation/native';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { queryClient } from '@/core/cache/queryClient';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { AgoraMember } from '@/core/records/agoras';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { hasAsked, isAdministrator } from '../membershipState';
import { agoraQuery } from '../queries';
import { addUserAdmin, approve, quitAgora, remove, removeUserAdmin } from './changeMember';

type Question =
  | 'areYouSureYouWantToMakeThisUserAnAdministratorOfThisAgora'
  | 'areYouSureYouWantToRemoveTheAdministratorRoleFromThisUser'
  | 'areYouSurYouWantToRemoveThisUser'
  | 'areYouSureYouWantToLeaveThisAgora';

const ask = (question: Question, onConfirm: () => void) =>
  showAlert('Confirmation', text(`agora:${question}`), {
    closable: true,
    buttons: [
      { text: text('agora:cancel'), style: 'cancel' },
      { text: text('agora:confirm'), onPress: onConfirm },
    ],
  });

const tellMemberFailure = (failure: unknown) =>
  showDefaultFailure(failure, undefined, text('opinion:anErrorHasOccurredTryAgainIfTheProblemPersistsRefreshTheList'));

/** Asks the back end, also where a role is shown already: it may have been withdrawn meanwhile. */
const administers = (ago_id: number) =>
  queryClient.fetchQuery(agoraQuery(ago_id)).then(
    ({ membership_status }) => isAdministrator(membership_status),
    () => false,
  );

/**
 * What the buttons of a row do. Whoever may not administer the agora has no business on the screen, and is led back. An
 * administrator who is refused comes too late: another one has decided, or the request was withdrawn.
 */
export function useMemberActions(member: AgoraMember, ago_title: string) {
  const move = useAppNavigation();
  const { isFocused } = useNavigation();

  const administer = (change: Promise<void>) =>
    change.catch(async (failure: unknown) => {
      if (!isGoneOrForbidden(failure)) {
        tellMemberFailure(failure);
      } else if (!(await administers(member.pivot.agm_agora))) {
        showAlert(
          text('opinion:sorry'),
          inLanguage(
            "Vous n'êtes pas autorisé à effectuer cette action.",
            'You are not authorized to perform this action.',
          ),
        );
        if (isFocused()) move.goBack();
      } else if (hasAsked(member.pivot)) {
        showAlert(
          text('opinion:sorry'),
          inLanguage("Cette demande n'est plus disponible.", 'This request is no longer available.'),
        );
      } else {
        tellMemberFailure(failure);
      }
    });

  async function leaveAgora() {
    try {
      await quitAgora(member);
      if (isFocused()) move.resetTo('AgoraStack');
    } catch (failure) {
      tellMemberFailure(failure);
    }
  }

  return {
    approve: () => void administer(approve(member, ago_title)),
    remove: () => ask('areYouSurYouWantToRemoveThisUser', () => void administer(remove(member))),
    addUserAdmin: () =>
      ask(
        'areYouSureYouWantToMakeThisUserAnAdministratorOfThisAgora',
        () => void administer(addUserAdmin(member, ago_title)),
      ),
    removeUserAdmin: () =>
      ask('areYouSureYouWantToRemoveTheAdministratorRoleFromThisUser', () => void administer(removeUserAdmin(member))),
    leave: () => ask('areYouSureYouWantToLeaveThisAgora', () => void leaveAgora()),
  };
}
