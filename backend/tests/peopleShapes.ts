import type {
  BuddyPivot,
  FlatUserRow,
  FullUser,
  InviteRelation,
  ProfilePicture,
  UserBase,
  UserProfile,
  UserRelations,
  UserRow,
} from '@/core/records/profile';
import { list, oneOf, orAbsent, record } from './shape';

const base = record<UserBase>({
  user_id: 'int',
  user_surname: 'text',
  user_name: 'text',
  user_username: 'text',
  user_civility: oneOf('M', 'F', 'A', ''),
  user_type: oneOf('PAGE', null),
  user_verified: 'flag',
  user_gold: 'flag',
  user_badge_goal: 'text?',
  user_badge_business: 'text?',
  user_badge_hobby: 'text?',
  user_badge_food: 'text?',
  user_badge_color: 'text?',
  user_match_value: 'int',
}).fields;

export const profilePicture = record<ProfilePicture>({ prof_user: 'int', prof_picture: 'address?' });

export const userRow = record<UserRow>({ ...base, profile: profilePicture });

export const flatUserRow = record<FlatUserRow>({ ...base, prof_picture: 'address?' });

export const buddyPivot = record<BuddyPivot>({
  budd_sender: 'int',
  budd_receiver: 'int',
  budd_state: '0/1',
  budd_send_date: 'date',
  budd_received_date: 'date',
  budd_response_date: 'date?',
});

const invite = list(record<InviteRelation>({ user_id: 'int', pivot: buddyPivot }));
const relation = list({ fields: { user_id: 'int' } });

export const relations = record<UserRelations>({
  invite_sent: invite,
  invite_received: invite,
  friends_invited: relation,
  friends_accepted: relation,
  followers: relation,
});

export const userRowWithRelations = record<UserRow & UserRelations>({ ...userRow.fields, ...relations.fields });

export const fullUser = record<FullUser>({
  ...base,
  user_email: 'text',
  user_ville: 'text',
  user_pays: 'int?',
  user_lang_session: oneOf('fr', 'en'),
  user_langue: oneOf('fr', 'en'),
  user_show_last_seen: 'flag',
  user_email_notification: 'flag',
  user_active: 'flag',
  user_visible: 'flag?',
  user_last_activity: 'date?',
  user_oauth_provider: 'text?',
  user_oauth_id: 'text?',
  user_email_verified_at: 'date?',
  user_created_at: 'date',
  user_updated_at: 'date',
  user_wallet_balance: orAbsent('int'),
  profile: record<UserProfile>({
    prof_user: 'int',
    prof_picture: 'address?',
    prof_cover: 'address?',
    prof_title: 'text?',
    prof_description: 'text?',
    prof_email: 'text?',
    prof_phone: 'text?',
    prof_site_web: 'text?',
    prof_birthday: 'text?',
    prof_country: 'int?',
  }),
});
