import { useQuery } from '@tanstack/react-query';
import { AgoraItem } from '@/agoras/tab/AgoraItem';
import { AgoraMayKnow } from '@/agoras/tab/AgoraMayKnow';
import { useAgorasToKnow } from '@/agoras/tab/suggestions';
import { CreateAgora } from '@/agoras/form/CreateAgora';
import { EditAgora } from '@/agoras/form/EditAgora';
import { agoraQuery } from '@/agoras/queries';
import { useSession } from '@/core/session/session';
import { Loading } from '@/core/ui/Loading';
import { showBanner } from '@/core/ui/showBanner';
import { OpenButton } from './OpenButton';
import { Section, SectionTitle } from './Section';
import { CardRow } from './unused/CardRow';
import { ModalCover } from './unused/ModalCover';

const AGORA_OF_AWA = 301;
const LONG = 'Les amis du vieux pont, de la rivière et de ceux qui regardent passer les péniches';

export function Agoras() {
  const user = useSession((state) => state.user);
  const suggestions = useAgorasToKnow();
  const { data: agora } = useQuery(agoraQuery(AGORA_OF_AWA));
  if (!agora) return <Loading />;
  const upload = async ({ picture }: { picture?: { name: string } }) => showBanner('Upload', picture?.name ?? '');
  return (
    <>
      <SectionTitle title="AgoraMayKnow" />
      <AgoraMayKnow {...suggestions} />
      <SectionTitle title="AgoraItem: with a picture; without, and a long title" />
      <AgoraItem agora={agora} />
      <AgoraItem agora={{ ...agora, ago_title: LONG, ago_picture: null, current_opinions_count: 1 }} />
      <Section title="CardRow">
        <CardRow left={{ count: 45, label: 'Membres' }} right={{ count: 1, label: 'Opinion' }} />
      </Section>
      <Section title="Dialogs">
        <OpenButton title="CreateAgora">{(open, close) => <CreateAgora visible={open} onClose={close} />}</OpenButton>
        <OpenButton title="EditAgora">
          {(open, close) => <EditAgora agora={agora} visible={open} onClose={close} />}
        </OpenButton>
        <OpenButton title="ModalCover">
          {(open, close) => <ModalCover type="profil" user={user} visible={open} onClose={close} upload={upload} />}
        </OpenButton>
      </Section>
    </>
  );
}
