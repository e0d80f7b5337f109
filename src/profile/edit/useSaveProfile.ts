import {
  CommonActions,
  type NavigationProp,
  type NavigationState,
  useNavigation,
  useRoute,
} from '@react-navigation/native';
import { ApiFailure } from '@/core/api/ApiFailure';
import type { RouteParams } from '@/core/navigation/routes';
import { useSession } from '@/core/session/session';
import { showBanner } from '@/core/ui/showBanner';
import { showFailure } from '@/core/ui/showFailure';
import { useSending } from '@/core/ui/useSending';
import { useText } from '@/i18n/i18n';
import { updateProfile } from './api';
import type { ProfileForm } from './profileForm';

const isTaken = (failure: unknown) =>
  failure instanceof ApiFailure &&
  (failure.answer as { error?: string } | undefined)?.error === 'The nickname is already taken';

/** Closes the form and shows the user's own profile. If another screen has opened the form, the profile replaces it. */
function closeToOwnProfile(state: NavigationState, user_id: number) {
  const opener = state.routes.at(-2);
  const isOwnProfile =
    opener?.name === 'Profil' && Number((opener.params as RouteParams['Profil']).user_id) === user_id;
  const ownProfile = isOwnProfile ? opener : { name: 'Profil', params: { user_id } };
  const routes = [...state.routes.slice(0, -2), ownProfile];
  return CommonActions.reset({ ...state, routes, index: routes.length - 1 });
}

/** Saves the changes, then closes the form and shows the profile. After a failure, the form stays open. */
export function useSaveProfile() {
  const text = useText();
  const navigation = useNavigation<NavigationProp<RouteParams>>();
  const { key } = useRoute();
  const { isSending, send } = useSending();
  const user_id = useSession((state) => state.user.user_id);
  const title = text('profilEdit:updateProfilTitle');

  async function update(changes: Partial<ProfileForm>) {
    await updateProfile(user_id, changes);
    showBanner(title, text('profilEdit:updateProfilDescription'));
    const isOnTop = navigation.getState().routes.at(-1)?.key === key; // the user may have opened another screen
    if (isOnTop) navigation.dispatch((state: NavigationState) => closeToOwnProfile(state, user_id));
  }

  const showRefusal = (failure: unknown) =>
    showFailure(
      failure,
      title,
      text(
        isTaken(failure)
          ? 'profilEdit:theNicknameIsAlreadyTaken'
          : 'profilEdit:weEncounteredAProblemUpdatingYourInformation',
      ),
    );

  return { isSending, save: (changes: Partial<ProfileForm>) => void send(() => update(changes).catch(showRefusal)) };
}
