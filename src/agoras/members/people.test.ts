import type { AgoraMember, AgoraMembership } from '@/core/records/agoras';
import { persisted } from '@/core/store/persisted';
import { membersAndRequestsQuery, requestsFirst } from './membersAndRequests';
import { memberActionsFor } from './memberActions';

const me = 1;
const member = { agm_agora: 301, agm_user: 2, agm_role: 0, agm_status: 1, agm_type: 0 } as const;
const asked = { ...member, agm_status: 0 } as const;

const row = (pivot: AgoraMembership) => ({ user_id: pivot.agm_user, pivot }) as AgoraMember;
const page = (...pivots: AgoraMembership[]) => ({ data: pivots.map(row), nextPage: null, prevPage: null });

it.each<[string, AgoraMembership, boolean, string[]]>([
  ['a request', asked, true, ['approve', 'remove']],
  ['a request, if the user is no administrator', asked, false, []],
  ['a member', member, true, ['addUserAdmin', 'remove']],
  ['a member with the old role 1', { ...member, agm_role: 1 }, true, ['addUserAdmin', 'remove']],
  ['an administrator', { ...member, agm_role: 2 }, true, ['removeUserAdmin', 'remove']],
  ['an administrator, if the user is none', { ...member, agm_role: 2 }, false, []],
  ['the user, who is an administrator', { ...member, agm_user: me, agm_role: 2 }, true, ['leave']],
])('offers the right actions for %s', (_, membership, isAdministrator, expected) => {
  expect(memberActionsFor(membership, me, isAdministrator)).toEqual(expected);
});

it('lists requests first, then members, without invitations', () => {
  const invited = { ...asked, agm_user: 3, agm_type: 1 } as const;
  const otherMember = { ...member, agm_user: 4 };
  const people = requestsFirst([page(invited, otherMember, asked)]);
  expect(people.map(({ pivot }) => pivot)).toEqual([asked, otherMember]);
});

it('shows a user whose request was approved between two loads only as a member', () => {
  const people = requestsFirst([page(asked), page(member)]);
  expect(people.map(({ pivot }) => pivot)).toEqual([member]);
});

it('restores the stored page only for its own agora', () => {
  const nextPage = 2;
  const members = [row(member)];
  persisted.part('ReducerAgoraMember').set({ members, requests: [], page: nextPage, hasMoreMembers: true });
  const stored = (ago_id: number) => (membersAndRequestsQuery(ago_id).initialData as () => unknown)();
  expect(stored(member.agm_agora + 1)).toBeUndefined();
  expect(stored(member.agm_agora)).toMatchObject({ pages: [{ data: members, nextPage }] });
});
