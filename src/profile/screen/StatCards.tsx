import { parseNumber } from '@/core/format/numbers';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { ProfileDetails } from '@/core/records/profile';
import { useTheme } from '@/core/theme/theme';
import { CardStat, type Figure } from '@/core/ui/CardStat';
import { Icon } from '@/core/ui/Icon';
import { useReceivedRequests } from '@/header/ownAudience';
import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';

/** Two cards with figures: the user's network and activity. Both open the user's audience. */
export function StatCards({ profile, isOwn }: { profile: ProfileDetails; isOwn: boolean }) {
  const text = useText();
  const { colors, accent, byTheme } = useTheme();
  const { push } = useAppNavigation();
  const received = useReceivedRequests();
  const tint = byTheme(colors.secondary, accent);

  /** A label that is too long for its card is cut off after `maxLetters`. */
  const figure = (count: Figure['count'], singular: TextKey, plural: TextKey, maxLetters?: number): Figure => {
    const label = text(Number(count) > 1 ? plural : singular);
    return { count, label: maxLetters ? `${label.slice(0, maxLetters)}...` : label };
  };
  const { friends_accepted_count, friends_invited_count } = profile;
  // Each buddy is in one of the two counts, depending on who sent the request.
  const buddies = parseNumber(friends_accepted_count) + parseNumber(friends_invited_count);

  /** Opens the audience with the fields that its header shows. */
  function openAudience() {
    const { user_id, user_surname, user_name, user_username, user_verified, user_gold, user_match_value } = profile;
    const { user_badge_goal, user_badge_business, user_badge_hobby, user_badge_food, user_badge_color } = profile;
    const user = { user_id, user_surname, user_name, user_username, user_verified, user_gold, user_match_value };
    const badges = { user_badge_goal, user_badge_business, user_badge_hobby, user_badge_food, user_badge_color };
    push('Audience', { ...user, ...badges, prof_picture: profile.profile.prof_picture, sourceFrom: 'Profil' });
  }

  return (
    <>
      <CardStat
        title={text('profil:dashbord')}
        icon={<Icon name="users" size={22} color={tint} />}
        invitations={isOwn ? received : 0}
        rows={[
          [
            figure(buddies, 'profil:buddy', 'profil:buddies'),
            figure(profile.followers_count, 'profil:fan', 'profil:fans'),
          ],
          [
            figure(profile.followings_count, 'profil:fanOf', 'profil:fanOf'),
            figure(profile.sond_soutiens_count, 'profil:like', 'profil:likes'),
          ],
        ]}
        onPress={openAudience}
      />
      <CardStat
        title={text('profil:analytics')}
        icon={<Icon name="globe" size={24} color={tint} />}
        rows={[
          [
            figure(profile.opinions_count, 'profil:oneOpinionPublished', 'profil:opinionPublished'),
            figure(profile.votes_count, 'profil:vote', 'profil:votes'),
          ],
          [
            figure(profile.top_comments_count, 'profil:topComment', 'profil:topComments', 7),
            figure(profile.top_suggestions_count, 'profil:topSuggestion', 'profil:topSuggestions', 10),
          ],
        ]}
        onPress={openAudience}
      />
    </>
  );
}
