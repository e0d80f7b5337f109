import type { Locator, Page } from '@playwright/test';
import { button, expect, test } from './fixtures';

async function open(page: Page, route: string) {
  await page.goto(`/dev/open/${route}`);
  await page.locator('body[data-open]').waitFor();
}

async function pick(within: Page | Locator, name: string, choice: string) {
  const box = within.getByRole('combobox', { name, exact: true });
  await box.click();
  await box.page().getByRole('radio', { name: choice, exact: true }).click();
}

test('the author sponsors an opinion although the answer is lost, and opens its report', async ({ page, backend }) => {
  const fromMenu = async (name: string) => {
    await button(page, 'Options').filter({ visible: true }).first().click();
    await page.getByRole('menuitem', { name, exact: true }).click();
  };
  await open(page, 'ViewOpinion');
  await expect(page.getByRole('heading', { name: 'Opinion', exact: true })).toBeVisible();
  await fromMenu('Sponsoriser');
  await button(page, '1000 vues de plus').click();
  await pick(page, 'Age minimum', '21');
  await pick(page, 'Genre', 'Femme');
  await pick(page, 'Loisir', 'Sport');
  await page.getByRole('combobox', { name: 'Pays' }).click();
  await page.getByRole('checkbox', { name: 'Bénin' }).click();
  await page.keyboard.press('Escape');
  await button(page, 'Continuer').click();

  await backend('dev/rule', { method: 'POST', path: 'api/sponsoring', times: 1, lose: true });
  const sent = page.waitForRequest((request) => request.url().endsWith('api/sponsoring'));
  await button(page, 'Confirmer').click();
  expect((await sent).postDataJSON()).toMatchObject({
    sponsor_targeted_views: 2000,
    sponsor_targeted_genders: ['F'],
    sponsor_targeted_countries: ['Benin'],
    sponsor_targeted_goal_badges: [],
    sponsor_targeted_hobby_badges: ['sport'],
    sponsor_targeted_age_from: 21,
    sponsor_targeted_age_to: 100,
  });
  await expect(page.getByText(/\(80 coins\)\.\s+Nouveau solde: 19920\./)).toBeVisible();
  await button(page, 'OK').click();

  await fromMenu('Rapport de sponsoring');
  await expect(page.getByText('2000 vues restantes')).toBeVisible();
  await expect(page.getByText('Rapport indisponible')).toHaveCount(3);
});

test('a report shows a failure, and always the result of the latest filter', async ({ page, backend }) => {
  await open(page, 'OpinionStats');
  const genders = page.getByRole('group', { name: /^Rapport par genre/ });
  await expect(genders.getByRole('listitem')).toHaveCount(4);
  const rule = { method: 'GET', path: 'api/stats/opinions/1161/byGender', times: 1 };

  await backend('dev/rule', { ...rule, status: 500 });
  await pick(genders, 'Genre', 'Femme');
  await genders.getByRole('button', { name: 'Réessayer' }).click();
  await expect(genders.getByRole('listitem')).toHaveCount(4);

  await backend('dev/rule', { ...rule, delay: 1500, status: 200, body: [] });
  const olderAnswer = page.waitForResponse(/gender_name=A/);
  await pick(genders, 'Genre', 'Autre');
  await pick(genders, 'Genre', 'Homme');
  await olderAnswer;
  await expect(genders.getByRole('listitem').first()).toContainText('55.6% (15 votes)');

  await backend('dev/rule', { ...rule, status: 200, body: [] });
  await pick(genders, 'Genre', 'Homme');
  await expect(genders.getByText('Aucun vote en cette catégorie')).toBeVisible();
});
