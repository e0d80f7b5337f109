import { Accounts } from './Accounts';
import { Agoras } from './Agoras';
import { Audiences } from './Audiences';
import { Basics } from './Basics';
import { Bubbles } from './Bubbles';
import { Cards } from './Cards';
import { Charts } from './Charts';
import { Chats } from './Chats';
import { Choices } from './Choices';
import { Comments } from './Comments';
import { Composing } from './Composing';
import { Feeds } from './Feeds';
import { Fields } from './Fields';
import { Media } from './Media';
import { Menus } from './Menus';
import { Overlays } from './Overlays';
import { People } from './People';
import { Profiles } from './Profiles';
import { Publishing } from './Publishing';
import { Routes } from './Routes';
import { Searching } from './Searching';
import { Settings } from './Settings';
import { Sounds } from './Sounds';
import { States } from './States';
import { StoryParts } from './StoryParts';
import { Texts } from './Texts';
import { Wallet } from './Wallet';

/** The pages of /dev. Each shows samples of related components. */
export const pages = {
  Basics,
  Fields,
  Overlays,
  States,
  People,
  Texts,
  Sounds,
  Media,
  Choices,
  Cards,
  Menus,
  Comments,
  Feeds,
  Composing,
  Publishing,
  StoryParts,
  Audiences,
  Bubbles,
  Chats,
  Charts,
  Accounts,
  Settings,
  Searching,
  Wallet,
  Profiles,
  Agoras,
  Routes,
};
export type PageName = keyof typeof pages;
