import type { Page } from '@playwright/test';
import { button, expect, signIn, test } from './fixtures';
import { apiAs } from './apiAs';

/** At first it has 45 members and 3 requests. */
const AGORA_OF_AWA = 301;
const tab = (page: Page, name: string) => page.getByRole('tab', { name });

test('an administrator approves, removes and promotes members, and a failed change is undone', async ({
  page,
  app,
  backend,
}) => {
  const pressAndConfirm = async (name: string) => {
    await button(page, name).click();
    await button(page, 'Confirmer').click();
  };
  const awa = await apiAs('awa', app.api);
  await page.goto('/dev/open/AgoraMembers');
  await tab(page, 'Demandes, 3').click();
  await button(page, 'Approuver, Zainab Umar').dblclick(); // the second press must not approve the next row
  await expect(tab(page, 'Membres, 46')).toBeVisible();
  await backend('dev/rule', { method: 'POST', path: 'api/agoras/members/remove', lose: true, times: 1 });
  await pressAndConfirm('Retirer, Callum Rennick'); // the answer is lost, but the request is removed
  await expect(tab(page, 'Demande, 1')).toBeVisible();

  const { members } = await awa('GET', `api/agoras/pending_users/${AGORA_OF_AWA}?paginate&page=1`);
  expect(members.data).toEqual([expect.objectContaining({ user_username: 'priya_n' })]);
  const approval = { agm_agora: AGORA_OF_AWA, agm_user: members.data[0].user_id, agm_status: 1 };
  await awa('POST', 'api/agoras/moderate-request', approval); // as another administrator
  await button(page, 'Approuver, Priya Nambiar').click();
  await expect(page.getByRole('alertdialog')).toContainText("Cette demande n'est plus disponible.");
  await button(page, 'OK').click();

  await tab(page, 'Membres, 47').click();
  // The button shows the current role. A press changes it.
  await pressAndConfirm('Membre, Mariam Touré');
  await backend('dev/rule', {
    method: 'POST',
    path: `api/agoras/${AGORA_OF_AWA}/give_privilege`,
    status: 500,
    times: 1,
  });
  await pressAndConfirm('Admin, Mariam Touré');
  await button(page, 'OK').click();
  await pressAndConfirm('Admin, Mariam Touré');
  await expect(button(page, 'Membre, Mariam Touré')).toBeEnabled();

  await page.getByRole('textbox', { name: 'Rechercher' }).fill('kacou');
  await button(page, 'Lancer la recherche').click();
  await expect(button(page, /^Retirer, /)).toHaveCount(1);
  await pressAndConfirm('Retirer, Brice Kacou');
  await expect(page.getByText('Aucune membre disponible')).toBeVisible();
  await page.getByRole('textbox', { name: 'Rechercher' }).fill('');
  await pressAndConfirm('Quitter, Awa Koné'); // refused: she is the last administrator
  await button(page, 'OK').click();
  await expect(tab(page, 'Membres, 46')).toBeVisible();
});

test('a member sees the members but not the requests, and can only leave', async ({ page }) => {
  const urls: string[] = [];
  page.on('request', (request) => urls.push(request.url()));
  await signIn(page, 'mariam_t');
  await page.goto(`/agora/${AGORA_OF_AWA}/requests`);
  await page.getByText('Seuls les administrateurs voient les demandes.').waitFor(); // includes a start of the app
  await button(page, 'Retour').click(); // goes to the agora
  await page.getByText('3 en attente').click();
  await expect(button(page, /^(Membre|Admin|Retirer|Quitter), /)).toHaveText(['Quitter']);
  await tab(page, 'Demandes, 3').click();
  await expect(page.getByText('Seuls les administrateurs voient les demandes.')).toBeVisible();
  expect(urls.filter((url) => url.includes('pending_users'))).toEqual([]);

  await tab(page, 'Membres, 45').click();
  await button(page, 'Quitter, Mariam Touré').click();
  await button(page, 'Confirmer').click();
  await expect(tab(page, 'Agoras')).toHaveAttribute('aria-selected', 'true');
});
