import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { RelationButton } from '@/audience/RelationButton';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { formatCash } from '@/core/format/numbers';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { LongText } from '@/core/text/LongText';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { CardStat } from '@/core/ui/CardStat';
import { Cover } from '@/core/ui/Cover';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { showAlert } from '@/platform/dialogs';
import { settings } from '@/platform/settings';
import { shareText } from '@/platform/share';
import type { AgoraDetail } from '../api';
import { deleteJoin, joinAnAgora } from '../membership';
import { hasAsked, isMember } from '../membershipState';

type Props = {
  agora: AgoraDetail;
  /** Whether the presentation is expanded. */
  isExpanded: boolean;
  onToggle: () => void;
  onOpenPicture: () => void;
  /** Only for administrators. */
  onUpdatePicture?: () => void;
  onInvite: () => void;
};

const shareAgora = (ago_id: number) =>
  void shareText(`${settings.WEB_URL}/agora/${ago_id}`).catch((failure: Error) => showAlert(failure.message));

/** The header of an agora: picture, presentation, counts, and the buttons to join or invite. */
export function AgoraSummary({ agora, isExpanded, onToggle, onOpenPicture, onUpdatePicture, onInvite }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { fill, quiet } = useTheme();
  const { ago_id, membership_status } = agora;
  const isViewerMember = isMember(membership_status);
  return (
    <>
      <Cover
        picture={agora.ago_picture}
        placeholder={background_opinion}
        onPress={onOpenPicture}
        onEdit={onUpdatePicture}
      />
      <View style={styles.inner}>
        <View style={styles.privacy}>
          <Icon name={agora.ago_private ? 'users' : 'globe'} size={16} color={quiet} />
          <Text weight="700">{text(agora.ago_private ? 'detailAgora:privateAgora' : 'detailAgora:publicAgora')}</Text>
          <IconButton
            name="share-2"
            size={18}
            label={inLanguage('Partager l’agora', 'Share the agora')}
            onPress={() => shareAgora(ago_id)}
          />
        </View>
        <View style={styles.line}>
          <Touch aria-expanded={isExpanded} onPress={onToggle} style={styles.unfold}>
            <Text weight="500" style={styles.shrinking}>
              {text('detailAgora:readPresentation')}
            </Text>
            <Icon name={isExpanded ? 'chevron-down' : 'chevron-right'} size={18} />
          </Touch>
          {isViewerMember && <People agora={agora} />}
        </View>
        {isExpanded && (
          <LongText text={agora.ago_presentation ?? ''} lines={20}>
            {(part) => <Text selectable>{part}</Text>}
          </LongText>
        )}
        {!isViewerMember && <JoinBlock agora={agora} />}
        <Separator />
        <Dashboard agora={agora} />
        {isViewerMember ? (
          <Button variant="outlined" text={text('detailAgora:inviteUser')} onPress={onInvite} style={styles.wide} />
        ) : (
          <View style={[styles.hint, { backgroundColor: fill }]}>
            <Text style={styles.centred}>{text('detailAgora:shareOpinion')}</Text>
          </View>
        )}
      </View>
    </>
  );
}

/** The number of members and requests. A tap opens the list. */
function People({ agora }: Pick<Props, 'agora'>) {
  const text = useText();
  const { danger } = useTheme();
  const { push } = useAppNavigation();
  const { ago_id, ago_title, ago_picture, users_count = 0, pending_users_count = 0 } = agora;
  const open = () =>
    push('AgoraMembers', {
      ago_id,
      ago_title,
      ago_picture,
      memberCount: users_count,
      pendingCount: pending_users_count,
    });
  return (
    <Touch onPress={open} style={styles.people}>
      <Icon name="users" size={18} />
      <View>
        <Text weight="700">
          {formatCash(users_count)} {text(users_count > 1 ? 'detailAgora:participants' : 'detailAgora:participant')}
        </Text>
        {pending_users_count > 0 && (
          <Text type="note" weight="500" color={danger}>
            {formatCash(pending_users_count)} {text('detailAgora:pending')}
          </Text>
        )}
      </View>
    </Touch>
  );
}

function JoinBlock({ agora }: Pick<Props, 'agora'>) {
  const { ago_id, membership_status } = useOptimisticRecord(agora, 'ago_id');
  const text = useText();
  return hasAsked(membership_status) ? (
    <RelationButton text={text('agora:cancelTheRequest')} onPress={() => deleteJoin(ago_id)} style={styles.wide} />
  ) : (
    <RelationButton
      variant="filled"
      text={text('detailAgora:participate')}
      onPress={() => joinAnAgora(agora)}
      style={styles.wide}
    />
  );
}

function Dashboard({ agora }: Pick<Props, 'agora'>) {
  const text = useText();
  const { colors, accent, byTheme } = useTheme();
  const figure = (count = 0, singular: TextKey, plural: TextKey) => ({
    count,
    label: text(count > 1 ? plural : singular),
  });
  const icon = (name: 'users' | 'globe'): ReactNode => <Icon name={name} color={byTheme(colors.secondary, accent)} />;
  return (
    <>
      <CardStat
        title={text('profil:dashbord')}
        icon={icon('users')}
        rows={[
          [
            figure(agora.users_count, 'detailAgora:participant', 'detailAgora:participants'),
            figure(agora.current_opinions_count, 'detailAgora:opinion', 'detailAgora:opinions'),
          ],
        ]}
      />
      <CardStat
        title={text('profil:analytics')}
        icon={icon('globe')}
        rows={[
          [
            figure(agora.opinions_count, 'detailAgora:oneOpinionPublished', 'detailAgora:opinionPublished'),
            figure(agora.votes, 'detailAgora:vote', 'detailAgora:votes'),
          ],
        ]}
      />
    </>
  );
}

const styles = StyleSheet.create({
  inner: { gap: space.s, paddingHorizontal: space.screenEdge, paddingBottom: space.l },
  privacy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: space.m },
  unfold: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: space.xs },
  shrinking: { flexShrink: 1 },
  people: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  wide: { width: 'auto' },
  hint: { padding: space.m, borderRadius: radius.card },
  centred: { textAlign: 'center' },
});
