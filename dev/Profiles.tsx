import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { call } from '@/core/api/call';
import type { ProfileDetails } from '@/core/records/profile';
import type { StoriesAnswer } from '@/core/records/stories';
import { storage } from '@/core/storage/storage';
import { picture_men } from '@/core/ui/assets';
import { CardStat } from '@/core/ui/CardStat';
import { Cover } from '@/core/ui/Cover';
import { Icon } from '@/core/ui/Icon';
import { Loading } from '@/core/ui/Loading';
import { useInLanguage } from '@/i18n/i18n';
import { ModalUpdateProfilePicture } from '@/profile/picture/ModalUpdateProfilePicture';
import { ProfilePictures } from '@/profile/picture/ProfilePictures';
import { UnlockChatDialog } from '@/profile/screen/UnlockChatDialog';
import { OpenButton } from './OpenButton';
import { Section } from './Section';
import { ActionSheetQRCode } from './unused/ActionSheetQRCode';

/** The accounts awa (the user), ben, chloe (without a cover), fay (verified) and kim. */
const IDS = [1, 2, 3, 6, 11];

async function loadProfiles() {
  // The profile pictures read from the storage whether the person has stories.
  storage.stories.set((await call<StoriesAnswer>('api/story?page=1', { withoutSuccessFlag: true })).data.data);
  const load = (user_id: number) =>
    call<{ user_profile_details: ProfileDetails }>(`api/profile/user-profile-details/${user_id}`);
  return (await Promise.all(IDS.map(load))).map(({ user_profile_details }) => user_profile_details);
}

export function Profiles() {
  const inLanguage = useInLanguage();
  const { data: profiles } = useQuery({ queryKey: ['dev-profiles'], queryFn: loadProfiles });
  const [presses, setPresses] = useState(0);
  const press = () => setPresses(presses + 1);
  if (!profiles?.[0]) return <Loading />;
  const [awa] = profiles;
  const agora = { ago_id: 1, ago_picture: null };
  return (
    <>
      {profiles.map((profile) => (
        <Section key={profile.user_id} title="ProfilePictures">
          <ProfilePictures profile={profile} />
        </Section>
      ))}
      <Section title="Cover, without a picture">
        <Cover picture={null} placeholder={picture_men} onPress={press} />
      </Section>
      <Section title="CardStat: with and without a press">
        <CardStat
          title={inLanguage('Réseau', 'Network')}
          icon={<Icon name="users" />}
          invitations={presses + 12}
          rows={[
            [
              { count: 214, label: inLanguage('Potes', 'Buddies') },
              { count: 3210, label: 'Fans' },
            ],
            [
              { count: 0, label: inLanguage('Fan de', 'Fan of') },
              { count: 12_600_000, label: inLanguage('Top suggestions', 'Top suggestions') },
            ],
          ]}
          onPress={press}
        />
        <CardStat
          title="Interactions"
          icon={<Icon name="globe" />}
          rows={[
            [
              { count: 1, label: inLanguage('Opinion publiée', 'Opinion published') },
              { count: undefined, label: 'Vote' },
            ],
          ]}
        />
      </Section>
      <Section title="UnlockChatDialog, ModalUpdateProfilePicture of an agora, ActionSheetQRCode">
        <OpenButton title="UnlockChatDialog">
          {(open, close) => open && <UnlockChatDialog onClose={close} onUnlock={press} />}
        </OpenButton>
        <OpenButton title="ModalUpdateProfilePicture">
          {(open, close) => <ModalUpdateProfilePicture type="agora" agora={agora} visible={open} onClose={close} />}
        </OpenButton>
        <OpenButton title="ActionSheetQRCode">
          {(open, close) => <ActionSheetQRCode user={awa} open={open} onClose={close} />}
        </OpenButton>
      </Section>
    </>
  );
}
