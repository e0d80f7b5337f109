import type { State } from '../state';
import { seedAgoras } from './agoras';
import { seedChats } from './chats';
import { seedComments } from './comments';
import { seedLists } from './lists';
import { seedNotifications } from './notifications';
import { seedOpinions } from './opinions';
import { seedPeople } from './people';
import { seedRelations } from './relations';
import { seedStories } from './stories';
import { seedWallet } from './wallet';

/** Fills a new state, always with the same data. Later seeds need the earlier ones. */
export function seed(state: State): void {
  seedLists(state);
  seedPeople(state);
  seedRelations(state);
  seedAgoras(state);
  seedOpinions(state);
  seedComments(state);
  seedStories(state);
  seedChats(state);
  seedWallet(state);
  seedNotifications(state);
}
