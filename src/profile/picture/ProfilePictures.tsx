import { useState } from 'react';
import { View } from 'react-native';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import { defaultPicture } from '@/core/people/person';
import type { ProfileDetails } from '@/core/records/profile';
import { useSession } from '@/core/session/session';
import { background_opinion } from '@/core/ui/assets';
import { Cover } from '@/core/ui/Cover';
import { ModalUpdateProfilePicture } from './ModalUpdateProfilePicture';
import { ProfilPicture } from './ProfilPicture';

type PictureKind = 'profil' | 'cover';

/** The top of a profile: the cover, the profile picture with the names, and the viewer and dialog that they open. */
export function ProfilePictures({ profile }: { profile: ProfileDetails }) {
  const isOwn = useSession(({ user }) => user.user_id === profile.user_id);
  const [shown, setShown] = useState<PictureKind>();
  const [edited, setEdited] = useState<PictureKind>();
  const { prof_picture, prof_cover } = profile.profile;
  const edit = (kind: PictureKind) => (isOwn ? () => setEdited(kind) : undefined);
  const shownUri = shown === 'cover' ? prof_cover : prof_picture;

  return (
    <View>
      <Cover
        picture={prof_cover}
        placeholder={defaultPicture(profile)}
        onPress={() => setShown('cover')}
        onEdit={edit('cover')}
      />
      <ProfilPicture profile={profile} onShow={() => setShown('profil')} onEdit={edit('profil')} />
      {shown && (
        <PictureViewer
          pictures={[{ uri: shownUri, placeholder: background_opinion }]}
          entrance="fade"
          onClose={() => setShown(undefined)}
        />
      )}
      {edited && (
        <ModalUpdateProfilePicture type={edited} user={profile} visible onClose={() => setEdited(undefined)} />
      )}
    </View>
  );
}
