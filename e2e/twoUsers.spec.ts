import type { Page } from '@playwright/test';
import { expect, signIn, test } from './fixtures';

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name }).last();
const person = (page: Page, name: string) =>
  page.getByRole('link', { name: new RegExp(`^${name}, .*@`) }).filter({ visible: true });
const opinion = (page: Page, words: string) =>
  page
    .getByTestId(/^opinion-\d+$/)
    .filter({ hasText: words, visible: true })
    .last();
const message = (page: Page, words: string) => page.getByTestId('message').filter({ hasText: words });
const caption = (page: Page) => page.getByPlaceholder('Entrez votre opinion ici').filter({ visible: true });

/** The second press leads back to the first screen of the tab. */
const goTo = (page: Page, name: string | RegExp) => tab(page, name).dblclick();

async function pick(page: Page, name: string, file: string) {
  const chooser = page.waitForEvent('filechooser');
  await button(page, name).click();
  await (await chooser).setFiles(`backend/media/photos/${file}`);
}

async function publish(page: Page) {
  await button(page, 'Publier').click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
}

async function signUp(page: Page, surname: string, name: string) {
  const email = `${surname}@mail.example`;
  const fill = (placeholder: string, text: string) => page.getByPlaceholder(placeholder, { exact: true }).fill(text);
  await page.goto('/');
  await button(page, "S'inscrire").click();
  await fill('Prénoms*', surname);
  await fill('Nom', name);
  await fill('Email*', email);
  await fill("Confirmation d'Email*", email);
  await fill('Mot de passe*', 'eight888');
  await fill('Confirmation de mot de passe*', 'eight888');
  await button(page, 'Suivant').click();
  await button(page, 'Créer compte').click();
  await fill('Votre code', '123456');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Votre compte est actif')).toBeVisible();
  await button(page, 'Se connecter').click();
  await fill('Email ou Matricule', email);
  await fill('Mot de passe', 'eight888');
  await button(page, 'Se connecter').click();
  await button(page, 'Mettre à jour plus tard').click(); // the badges
}

/** On a phone a push is wiped away; here it lets presses through. */
const wipePushes = (page: Page) => page.addStyleTag({ content: '.page-notice { pointer-events: none !important }' });

test('a day of two people, from the sign-up of one to the block by the other', async ({ page: awa, browser }) => {
  test.slow(); // two apps, side by side
  const nina = await (await browser.newContext()).newPage();

  await test.step('Nina signs up, and Awa asks everybody about fruit', async () => {
    const joining = signUp(nina, 'Nina', 'Okafor');
    await signIn(awa, 'awa');
    await tab(awa, 'Opinion').click();
    await caption(awa).fill('Mangue ou ananas ?');
    await pick(awa, 'Ajouter une photo', 'citrus.jpg');
    await awa.getByRole('switch', { name: 'Sondage' }).click();
    await awa.getByPlaceholder('Choix 1').fill('Mangue');
    await awa.getByPlaceholder('Choix 2').fill('Ananas');
    await publish(awa);
    await joining;
    await Promise.all([awa, nina].map(wipePushes));
  });

  await test.step('Nina votes, likes it and answers by name', async () => {
    await tab(nina, 'Publique').click();
    await tab(nina, 'Récentes').click();
    const fruit = opinion(nina, 'Mangue ou ananas ?');
    await fruit.getByRole('radio', { name: /^Mangue/ }).click();
    await fruit.getByRole('button', { name: "J'aime, 0" }).click();
    await fruit.getByRole('button', { name: 'Ecrivez ici' }).click();
    await nina.getByRole('textbox').and(nina.locator(':focus')).pressSequentially('Mangue, @Awa');
    await nina.getByTestId('suggestions').getByText('Awa Koné').click();
    await fruit.getByRole('button', { name: 'Envoyer' }).click();
    await expect(fruit.getByRole('button', { name: 'Commentaires, 1' })).toBeVisible();
  });

  await test.step('a notification leads Awa to the answer, and on to Nina, whom she asks to be a buddy', async () => {
    await button(awa, /^Notifications/).click();
    await awa
      .getByRole('link', { name: /^Nina Okafor .*comment/ })
      .first()
      .click();
    await expect(awa.getByRole('heading', { name: 'Opinion', exact: true })).toBeVisible();
    await expect(opinion(awa, 'Mangue ou ananas ?').getByRole('radio', { name: 'Mangue, 1/1, 100%' })).toBeVisible();
    await expect(awa.getByRole('link', { name: '@Awa Koné' }).last()).toBeVisible();
    await button(awa, /^Nina Okafor \d/).click();
    await button(awa, 'Devenir pote').click();
    await expect(button(awa, 'Annuler')).toBeEnabled();
  });

  await test.step('Nina accepts, and sends her a picture', async () => {
    await button(nina, /^Notifications/).click();
    await button(nina, 'Accepter').click();
    await button(nina, 'Awa Koné').click();
    await expect(button(nina, 'Tu es pote')).toBeVisible();
    await button(nina, 'One-to-One').click();
    await button(nina, 'Joindre').click();
    await pick(nina, 'Galérie', 'fig.jpg');
    await expect(button(nina, 'Retirer fig.jpg')).toBeVisible();
    await expect(nina.getByRole('progressbar')).toBeHidden();
    await nina.getByRole('textbox', { name: 'Message' }).fill('Ou une figue');
    await button(nina, 'Envoyer').click();
    await tab(awa, /One-to-one/).click();
    await person(awa, 'Nina Okafor').click();
    await expect(message(awa, 'Ou une figue').getByRole('button', { name: 'Photo' })).toBeVisible();
    for (const page of [awa, nina]) await button(page, 'Retour').click();
  });

  await test.step('Nina tells a story, and Awa answers it', async () => {
    await goTo(nina, 'Potes');
    await button(nina, 'Mon statut').click();
    await button(nina, 'Texte').click();
    await nina.getByPlaceholder('Écrivez votre status...').fill('Mon premier jour');
    await button(nina, 'Publier').click();
    await expect(button(nina, 'Supprimer')).toBeVisible();
    await button(nina, 'Retour').click();
    await goTo(awa, 'Potes');
    await button(awa, 'Nina Okafor, nouveaux statuts').click();
    await button(awa, 'Répondre').click();
    await awa.getByRole('textbox', { name: 'Répondre' }).fill('Bienvenue !');
    await button(awa, 'Envoyer').click();
    await button(awa, 'Retour').click();
    await tab(nina, /One-to-one/).click();
    await person(nina, 'Awa Koné').click();
    await expect(message(nina, 'Bienvenue !')).toContainText('Mon premier jour');
    await button(nina, 'Retour').click();
  });

  await test.step('Awa founds an agora and invites Nina, who writes the first words there', async () => {
    await tab(awa, 'Agoras').click();
    await button(awa, 'Créer une Agora').click();
    await awa.getByLabel('Titre').fill('Fruits du marché');
    await awa.getByLabel('Description et charte').fill('Ce qui est mûr, et où.');
    await button(awa, 'Créer').click();
    await button(awa, 'Inviter un utilisateur').click();
    await awa.getByPlaceholder('Entrez le nom').fill('Nina Okafor');
    await button(awa, 'Lancer la recherche').click();
    await button(awa, 'Inviter, Nina Okafor').click();
    await expect(button(awa, 'Envoyée, Nina Okafor')).toBeVisible();
    await awa.keyboard.press('Escape');

    await tab(nina, 'Agoras').click();
    await nina.getByRole('link', { name: /^Fruits du marché/ }).click();
    await button(nina, 'Participer').click();
    await button(nina, "Publier dans l'Agora Fruits du marché").click();
    await caption(nina).fill('Les mangues sont là');
    await publish(nina);

    await button(awa, 'Retour').click();
    await awa.getByRole('link', { name: /^Fruits du marché/ }).click();
    await expect(opinion(awa, 'Les mangues sont là')).toBeVisible();
  });

  await test.step('Nina buys coins, gives Awa a coffee, and shares her question', async () => {
    await button(nina, 'Mon profil').click();
    await button(nina, /^Solde/).click();
    await button(nina, 'Recharger').click();
    await nina.getByRole('radio', { name: /^400 coins/ }).click();
    await button(nina, 'MTN MoMo').click();
    await nina.getByPlaceholder('Mobile money number').last().fill('0501020305');
    await button(nina, 'Continuer').click();
    for (const answer of ['Paiement en attente de confirmation.', 'Compte rechargé avec succès']) {
      await button(nina, 'Confirmer le dépôt').click();
      await expect(nina.getByRole('alertdialog')).toContainText(answer);
      await button(nina, 'OK').click();
    }

    await button(nina, 'Retour').click();
    await goTo(nina, 'Publique');
    await tab(nina, 'Récentes').click();
    const fruit = opinion(nina, 'Mangue ou ananas ?');
    await fruit.getByRole('button', { name: 'Cadeaux' }).click();
    await nina.getByRole('radio', { name: /^Café/ }).click();
    await button(nina, 'Envoyer').click();
    await expect(nina.getByRole('alertdialog')).toContainText('395 coin(s)');
    await button(nina, 'OK').click();
    await fruit.getByRole('button', { name: /^Partager/ }).click();
    await button(nina, 'Partager sur mon profil').click();
    await nina.getByPlaceholder('Dites quelque chose...').fill('Votez mangue');
    await button(nina, 'Partager').click();
    await expect(nina.getByText('Votre opinion a été partagé.')).toBeVisible();
  });

  await test.step('Awa has had enough: one block, and Nina is gone from what was loaded', async () => {
    await goTo(awa, 'Publique');
    await tab(awa, 'Récentes').click();
    await opinion(awa, 'Votez mangue')
      .getByRole('link', { name: /^Nina Okafor/ })
      .first()
      .click();
    await awa.getByRole('button', { name: 'Options' }).first().click();
    await awa.getByRole('menuitem', { name: 'Bloquer Nina Okafor' }).click();
    await button(awa, 'Confirmer').click();
    await expect(awa.getByRole('link', { name: /^En attente/ })).toBeVisible(); // her own people
    await goTo(awa, 'Publique');
    await expect(opinion(awa, 'Mangue ou ananas ?')).toBeVisible();
    await expect(opinion(awa, 'Votez mangue')).toBeHidden();
  });
  await nina.context().close();
});
