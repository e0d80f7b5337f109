import type { State } from '../state';
import { seedAgoras } from './agoras';
import { seedLists } from './lists';
import { seedPeople } from './people';
import { seedRelations } from './relations';

/** Fills a new state, the same way each time; later seeds stand on earlier ones. */
export function seed(state: State): void {
  seedLists(state);
  seedPeople(state);
  seedRelations(state);
  seedAgoras(state);
}
