import { button, expect, signIn, tapPush, test } from './fixtures';
import { apiAs } from './apiAs';

// While this phone edits a record, another phone changes other fields of it.

const PUBLIC = 0;
const PRIVATE = 1;

/** The app loads the current record before it sends an edit: once, and then three retries. */
const ALL_ATTEMPTS = 4;

/** The French text of this button ends with a semicolon. */
const SAVE_AGORA = 'Enregistrer;';

test('an edit sent after a restart keeps the audience that another phone has chosen', async ({
  page,
  app,
  backend,
}) => {
  const awa = await apiAs('awa', app.api);
  const { opinions } = await awa('GET', 'api/profile/user-profile-opinions/1?page=1');
  const opinion = opinions.data.findLast(
    (candidate: Record<string, unknown>) => candidate.sond_diffusion === PUBLIC && !candidate.sond_group,
  );
  const path = `api/opinions/${opinion.sond_id}`;
  const load = async () => (await awa('GET', path)).data;

  await signIn(page, 'awa');
  await page.goto(`/opinion/${opinion.sond_id}`);
  await button(page, 'Options').first().click();
  await page.getByRole('menuitem', { name: 'Modifier' }).click();
  const caption = page.getByPlaceholder('Entrez votre opinion ici').filter({ visible: true });
  await caption.fill('Sans faute');
  const { sond_background, sond_caption } = opinion;
  const changeOnOtherPhone = { sond_diffusion: PRIVATE, sond_place_name: 'Bouaké' };
  await awa('POST', `${path}/update`, { sond_caption, sond_background, ...changeOnOtherPhone });

  await backend('dev/rule', { method: 'GET', path: 'api/opinions/{sond_id}', status: 500, times: ALL_ATTEMPTS });
  await button(page, 'Publier').click();
  await expect(page.getByRole('alertdialog')).toContainText('pas pu');
  expect(await load()).toMatchObject({ sond_caption }); // the edit was not sent
  await page.reload();
  await button(page, 'Réessayez').click();
  await expect(page.getByText('Votre opinion a été mis à jour.')).toBeVisible();
  expect(await load()).toMatchObject({ sond_caption: 'Sans faute', ...changeOnOtherPhone });
});

test("an edit of an agora keeps another administrator's changes, also after a tapped push", async ({ page, app }) => {
  const awa = await apiAs('awa', app.api);
  const path = 'api/agoras/302';
  const load = async () => (await awa('GET', path)).agora;
  const { ago_title, ago_presentation } = await load();
  await awa('PUT', path, { ago_title, ago_presentation, ago_private: false });

  await signIn(page, 'awa');
  const openForm = async () => {
    await page.getByRole('tab', { name: 'Agoras' }).click();
    await page.getByRole('link', { name: new RegExp(ago_title) }).click();
    await button(page, 'Gérer l’agora').click();
    await page.getByRole('menuitem', { name: 'Modifier Agora' }).click();
  };
  await openForm();
  await expect(page.getByRole('switch', { name: 'Agora privée' })).not.toBeChecked();
  await page.getByLabel('Titre').fill('Cuisine du samedi');
  await tapPush(page, app, 'opinion/5'); // leaves the form, which keeps the new title as a draft
  await awa('PUT', path, { ago_title, ago_presentation: 'Une charte', ago_private: true });
  await openForm();
  await expect(page.getByLabel('Titre')).toHaveValue('Cuisine du samedi');
  await awa('PUT', path, { ago_title, ago_presentation: 'Une autre charte', ago_private: true });
  await button(page, SAVE_AGORA).click();
  await expect(page.getByRole('heading', { name: 'Cuisine du samedi' })).toBeVisible();
  expect(await load()).toMatchObject({
    ago_title: 'Cuisine du samedi',
    ago_presentation: 'Une autre charte',
    ago_private: 1,
  });
});

test('a page stays hidden when another administrator changes its town', async ({ page, app }) => {
  const maison = await apiAs('maison', app.api);
  await signIn(page, 'maison');
  await page.goto('/profiles/user/maison');
  await button(page, 'Éditer').click();
  await expect(button(page, 'Enregistrer')).toBeEnabled();
  const { data } = await maison('GET', 'api/user/edit-profile');
  const { user } = await maison('GET', 'api/get-user');
  await maison('PUT', `api/profiles/${user.user_id}`, { user_visible: false });
  await page.getByRole('textbox', { name: 'Ville' }).fill('Bouaké');
  await button(page, 'Enregistrer').click();
  await expect(page.getByText('Votre profil a été modifié avec succès.')).toBeVisible();
  const now = await maison('GET', 'api/user/edit-profile');
  expect(now.data).toMatchObject({ user_visible: false, user_ville: 'Bouaké', categories: data.categories });
});
