import { button, expect, signIn, test } from './fixtures';
import { apiAs } from './apiAs';

const awa = 1;
const AGORA_WITH_INVITATION = 306;

test('awa asks to join an agora, is let in, publishes there and invites somebody', async ({ page, app, backend }) => {
  const ben = await apiAs('ben', app.api);
  const { agora } = await ben('POST', 'api/agoras', { ago_title: 'Poètes', ago_presentation: '', ago_private: true });
  const { ago_id: agm_agora } = agora;
  await signIn(page, 'awa');
  await page.goto(`/agora/${agm_agora}`);

  await backend('dev/rule', { method: 'POST', path: 'api/agoras/join', times: 1, status: 500 });
  await button(page, 'Participer').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await button(page, 'Participer').click();
  await expect(button(page, 'Annuler la demande')).toBeVisible();
  const { members } = await ben('GET', `api/agoras/pending_users/${agm_agora}?paginate&page=1`);
  expect(members.data).toMatchObject([{ user_id: awa }]);
  await ben('POST', 'api/agoras/moderate-request', { agm_status: 1, agm_user: awa, agm_agora });

  await button(page, 'Retour').click();
  await page.getByText('Poètes').last().click(); // the first one is a suggestion
  await button(page, "Publier dans l'Agora Poètes").click();
  await page.getByPlaceholder('Entrez votre opinion ici').fill('Un vers');
  await button(page, 'Publier').click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await page.getByText('Poètes').last().click();
  const opinions = page.getByTestId('opinions-Agora');
  await expect(opinions.getByText('Un vers')).toBeVisible();
  await expect(opinions.getByText('1 Opinion publiée')).toBeVisible();
  await opinions.getByRole('button', { name: 'Options' }).click();
  await page.getByText('Supprimer', { exact: true }).click();
  await button(page, 'Confirmer').click();
  await expect(opinions.getByText('0 Opinion publiée')).toBeVisible();

  await button(page, 'Inviter un utilisateur').click();
  await page.getByPlaceholder('Entrez le nom').fill('Dan Mensah');
  await button(page, 'Lancer la recherche').click();
  await backend('dev/rule', { method: 'POST', path: 'api/agoras/invite', lose: true });
  await button(page, 'Inviter, Dan Mensah').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await button(page, 'Inviter, Dan Mensah').click();
  await expect(button(page, 'Envoyée, Dan Mensah')).toBeVisible();
  await expect(page.getByText('Demande déjà initialisée')).toBeHidden();
  const dan = await apiAs('dan', app.api);
  expect((await dan('GET', 'api/agoras')).invitations).toContainEqual(expect.objectContaining({ ago_id: agm_agora }));
});

test('awa accepts an invitation, and sees what the members of a private agora write and correct', async ({
  page,
  app,
}) => {
  await page.clock.install();
  await signIn(page, 'awa');
  await page.goto(`/agora/${AGORA_WITH_INVITATION}`);
  await expect(page.getByText('Agora privée')).toBeVisible();
  const opinions = page.getByTestId('opinions-Agora');
  await expect(opinions).toBeHidden();
  await button(page, 'Participer').click();
  await expect(opinions.getByText('Local trouvé ! Il y a une prise. Une.')).toBeVisible();

  const rodrigue = await apiAs('rodrigue237', app.api);
  const { opinions: listed } = await rodrigue('GET', `api/agoras/v2/opinions/${AGORA_WITH_INVITATION}?page=1`);
  const sond_group = AGORA_WITH_INVITATION;
  await rodrigue('POST', `api/opinions/${listed.data[0].sond_id}/update`, { sond_caption: 'Local perdu.', sond_group });
  await rodrigue('POST', 'api/opinions/v2/store', { sond_caption: 'On répète chez moi.', sond_group });
  await page.clock.fastForward(60_000);
  await button(page, '+1 opinion, afficher').click();
  await expect(opinions.getByText('On répète chez moi.')).toBeVisible();
  await expect(opinions.getByText('Local perdu.')).toBeVisible();
});
