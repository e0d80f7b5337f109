import { ApiFailure } from '@/core/api/ApiFailure';
import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import { findInPages } from '@/core/api/pages';
import { isEmailAddress, rule, type Rules } from '@/core/form/rules';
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

/** Derives the nickname from what the user types: "Le Petit Café" becomes "le_petit_café". */
export const nicknameOf = (typed: string) => typed.toLowerCase().replaceAll(' ', '_').trim();

/** Such as "Enter the page name": the placeholder of a required field, and its error. */
export const prompts = {
  user_name: 'profilParam:pageNameError',
  user_username: 'profilParam:pageNicknameError',
  prof_description: 'profilParam:descriptionOfThePageError',
  user_email: 'profilParam:emailOfThePageError',
} as const;

export const pageRules: Rules<PageCreateRequest> = {
  user_name: rule(Boolean, prompts.user_name),
  user_username: rule(Boolean, prompts.user_username),
  prof_description: rule(Boolean, prompts.prof_description),
  user_email: rule(isEmailAddress, prompts.user_email),
};

const isMyPage = async (nickname: string) =>
  !!(await findInPages(
    (page) => fetchMyPages(page, session.signal()),
    (entry) => entry.page.user_username === nickname,
  ));

/**
 * Creates a page and adds it to the user's pages. If the answer is lost, the page is searched by its nickname.
 * Otherwise a retry would fail because the nickname is taken, and the user would create a second page with another one.
 */
export async function createPage(form: PageCreateRequest): Promise<void> {
  const nickname = form.user_username;
  try {
    const entry = await sendWithoutDuplicate({
      name: `page ${nickname}`,
      loadBaseline: () => isMyPage(nickname),
      cachedBaseline: () => false, // assumes a new page, since the back end refuses a nickname that is in use
      send: () => postPage(form),
      find: async (wasMine) => !wasMine && (await isMyPage(nickname)),
    });
    const wasAnswerLost = entry === true; // the result of `find`
    if (entry && !wasAnswerLost) addToMyPages(entry);
  } finally {
    void reloadMyPages();
  }
}

export function refusalText(failure: unknown): string {
  const answer = failure instanceof ApiFailure ? (failure.answer as Partial<PageRefusal> | null) : null;
  if (answer?.errors?.user_username) return text('profilParam:thisNicknameIsAlreadyInUse');
  const [message] = [answer?.errors?.user_email].flat(); // a text or a list of texts
  return typeof message === 'string' ? message : text('opinion:anErrorHasOccurredTryAgain');
}
