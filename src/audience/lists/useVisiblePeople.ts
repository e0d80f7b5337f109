import { useIsBlocked } from '@/core/people/blocked';
import type { ListName } from '../audienceLists';

/** Returns a function that removes the buddy requests of blocked people. Other lists show everybody. */
export function useVisiblePeople() {
  const isBlocked = useIsBlocked();
  return <Row extends { user_id: number }>(list: ListName, people: Row[]): Row[] =>
    list === 'invite-received' ? people.filter(({ user_id }) => !isBlocked(user_id)) : people;
}
