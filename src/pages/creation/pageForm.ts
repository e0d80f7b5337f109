import { ApiFailure } from '@/core/api/ApiFailure';
import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import { findInPages } from '@/core/api/pages';
import { isAddress, rule, type Rules } from '@/core/form/rules';
import type { PageRefusal } from '@/core/records/pages';
import { session } from '@/core/session/session';
import { text } from '@/i18n/i18n';
import { addToMyPages, reloadMyPages } from '../accounts/myPagesList';
import { fetchMyPages, type PageCreateRequest, postPage } from '../api';

export const emptyForm: PageCreateRequest = {
  user_name: '',
  user_username: '',
  user_email: '',
  prof_description: '',
  prof_phone: '',
  prof_site_web: '',
  categories: [],
};

/** The nickname follows the name, also after it was edited by hand. */
export const nicknameOf = (typed: string) => typed.toLowerCase().replaceAll(' ', '_').trim();

/** What each required field asks for: while it is empty, and as its error. */
export const requests = {
  user_name: 'profilParam:pageNameError',
  user_username: 'profilParam:pageNicknameError',
  prof_description: 'profilParam:descriptionOfThePageError',
  user_email: 'profilParam:emailOfThePageError',
} as const;

export const pageRules: Rules<PageCreateRequest> = {
  user_name: rule(Boolean, requests.user_name),
  user_username: rule(Boolean, requests.user_username),
  prof_description: rule(Boolean, requests.prof_description),
  user_email: rule(isAddress, requests.user_email),
};

const isMine = async (nickname: string) =>
  !!(await findInPages(
    (page) => fetchMyPages(page, session.signal()),
    (entry) => entry.page.user_username === nickname,
  ));

/**
 * The page joins the user's pages. Where only the answer was lost, whoever tried again would hear that the nickname is
 * taken, and make a second page under another.
 */
export async function createPage(form: PageCreateRequest): Promise<void> {
  const nickname = form.user_username;
  try {
    const entry = await sendWithoutDuplicate({
      name: `page ${nickname}`,
      loadBaseline: () => isMine(nickname),
      cachedBaseline: () => false, // the back end refuses a second one
      send: () => postPage(form),
      find: async (wasMine) => !wasMine && (await isMine(nickname)),
    });
    if (entry && entry !== true) addToMyPages(entry);
  } finally {
    void reloadMyPages();
  }
}

export function refusalText(failure: unknown): string {
  const answer = failure instanceof ApiFailure ? (failure.answer as Partial<PageRefusal> | null) : null;
  if (answer?.errors?.user_username) return text('profilParam:thisNicknameIsAlreadyInUse');
  const [said] = [answer?.errors?.user_email].flat();
  return typeof said === 'string' ? said : text('opinion:anErrorHasOccurredTryAgain');
}
