import type { Page } from '@playwright/test';
import { chooseFile, expect, signIn, test, topButton } from './fixtures';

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

/** Opens the first screen of a tab: the second press leaves all others. */
const goTo = (page: Page, name: string | RegExp) => tab(page, name).dblclick();

async function publish(page: Page) {
  await topButton(page, 'Publier').click();
  await expect(page.getByText('Votre opinion a été publiée.')).toBeVisible();
}

async function signUp(page: Page, surname: string, name: string) {
  const email = `${surname}@mail.example`;
  const fill = (placeholder: string, text: string) => page.getByPlaceholder(placeholder, { exact: true }).fill(text);
  await page.goto('/');
  await topButton(page, "S'inscrire").click();
  await fill('Prénoms*', surname);
  await fill('Nom', name);
  await fill('Email*', email);
  await fill("Confirmation d'Email*", email);
  await fill('Mot de passe*', 'eight888');
  await fill('Confirmation de mot de passe*', 'eight888');
  await topButton(page, 'Suivant').click();
  await topButton(page, 'Créer compte').click();
  await fill('Votre code', '123456');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Votre compte est actif')).toBeVisible();
  await topButton(page, 'Se connecter').click();
  await fill('Email ou Matricule', email);
  await fill('Mot de passe', 'eight888');
  await topButton(page, 'Se connecter').click();
  await topButton(page, 'Mettre à jour plus tard').click(); // skips the badges
}

/** Lets presses through push notifications, which a person would swipe away. */
const ignorePushes = (page: Page) =>
  page.addStyleTag({ content: '.browser-notice { pointer-events: none !important }' });

test('a day of two people, from the sign-up of one to the block by the other', async ({ page: awa, browser }) => {
  test.slow(); // two apps, side by side
  const nina = await (await browser.newContext()).newPage();

  await test.step('Nina signs up, and Awa asks everybody about fruit', async () => {
    const joining = signUp(nina, 'Nina', 'Okafor');
    await signIn(awa, 'awa');
    await tab(awa, 'Opinion').click();
    await caption(awa).fill('Mangue ou ananas ?');
    await chooseFile(awa, 'Ajouter une photo', 'photos/citrus.jpg');
    await awa.getByRole('switch', { name: 'Sondage' }).click();
    await awa.getByPlaceholder('Choix 1').fill('Mangue');
    await awa.getByPlaceholder('Choix 2').fill('Ananas');
    await publish(awa);
    await joining;
    await Promise.all([awa, nina].map(ignorePushes));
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

  await test.step('Awa opens the answer from a notification, then sends Nina a buddy request', async () => {
    await topButton(awa, /^Notifications/).click();
    await awa
      .getByRole('link', { name: /^Nina Okafor .*comment/ })
      .first()
      .click();
    await expect(awa.getByRole('heading', { name: 'Opinion', exact: true })).toBeVisible();
    await expect(opinion(awa, 'Mangue ou ananas ?').getByRole('radio', { name: 'Mangue, 1/1, 100%' })).toBeVisible();
    await expect(awa.getByRole('link', { name: '@Awa Koné' }).last()).toBeVisible();
    await topButton(awa, /^Nina Okafor \d/).click();
    await topButton(awa, 'Devenir pote').click();
    await expect(topButton(awa, 'Annuler')).toBeEnabled();
  });

  await test.step('Nina accepts, and sends her a picture', async () => {
    await topButton(nina, /^Notifications/).click();
    await topButton(nina, 'Accepter').click();
    await topButton(nina, 'Profil de Awa Koné').click();
    await expect(topButton(nina, 'Tu es pote')).toBeVisible();
    await expect(topButton(awa, 'Tu es pote')).toBeVisible(); // Nina's open profile follows the notification
    await topButton(nina, 'One-to-One').click();
    await topButton(nina, 'Joindre').click();
    await chooseFile(nina, 'Galérie', 'photos/fig.jpg');
    await expect(topButton(nina, 'Retirer fig.jpg')).toBeVisible();
    await expect(nina.getByRole('progressbar')).toBeHidden();
    await nina.getByRole('textbox', { name: 'Message' }).fill('Ou une figue');
    await topButton(nina, 'Envoyer').click();
    await tab(awa, /One-to-one/).click();
    await person(awa, 'Nina Okafor').click();
    await expect(message(awa, 'Ou une figue').getByRole('button', { name: 'Photo' })).toBeVisible();
    for (const page of [awa, nina]) await topButton(page, 'Retour').click();
  });

  await test.step('Nina publishes a story, and Awa answers it', async () => {
    await goTo(nina, 'Potes');
    await topButton(nina, 'Mon statut').click();
    await topButton(nina, 'Texte').click();
    await nina.getByPlaceholder('Écrivez votre status...').fill('Mon premier jour');
    await topButton(nina, 'Publier').click();
    await expect(topButton(nina, 'Supprimer')).toBeVisible();
    await topButton(nina, 'Retour').click();
    await goTo(awa, 'Potes');
    await topButton(awa, 'Nina Okafor, nouveaux statuts').click();
    await topButton(awa, 'Répondre').click();
    await awa.getByRole('textbox', { name: 'Répondre' }).fill('Bienvenue !');
    await topButton(awa, 'Envoyer').click();
    await topButton(awa, 'Retour').click();
    await tab(nina, /One-to-one/).click();
    await person(nina, 'Awa Koné').click();
    await expect(message(nina, 'Bienvenue !')).toContainText('Mon premier jour');
    await topButton(nina, 'Retour').click();
  });

  await test.step('Awa creates an agora and invites Nina, who publishes the first opinion there', async () => {
    await tab(awa, 'Agoras').click();
    await topButton(awa, 'Créer une Agora').click();
    await awa.getByLabel('Titre').fill('Fruits du marché');
    await awa.getByLabel('Description et charte').fill('Ce qui est mûr, et où.');
    await topButton(awa, 'Créer').click();
    await topButton(awa, 'Inviter un utilisateur').click();
    await awa.getByPlaceholder('Entrez le nom').fill('Nina Okafor');
    await topButton(awa, 'Lancer la recherche').click();
    await topButton(awa, 'Inviter, Nina Okafor').click();
    await expect(topButton(awa, 'Envoyée, Nina Okafor')).toBeVisible();
    await awa.keyboard.press('Escape');

    await tab(nina, 'Agoras').click();
    await nina.getByRole('link', { name: /^Fruits du marché/ }).click();
    await topButton(nina, 'Participer').click();
    await topButton(nina, "Publier dans l'Agora Fruits du marché").click();
    await caption(nina).fill('Les mangues sont là');
    await publish(nina);

    await topButton(awa, 'Retour').click();
    await awa.getByRole('link', { name: /^Fruits du marché/ }).click();
    await expect(opinion(awa, 'Les mangues sont là')).toBeVisible();
  });

  await test.step('Nina buys coins, gives Awa a coffee, and shares her question', async () => {
    await tab(nina, 'Potes').click();
    await topButton(nina, /^Mon profil/).click();
    await topButton(nina, /^Solde/).click();
    await topButton(nina, 'Recharger').click();
    await nina.getByRole('radio', { name: /^400 coins/ }).click();
    await topButton(nina, 'MTN MoMo').click();
    await nina.getByPlaceholder('Mobile money number').last().fill('0501020305');
    await topButton(nina, 'Continuer').click();
    for (const answer of ['Paiement en attente de confirmation.', 'Compte rechargé avec succès']) {
      await topButton(nina, 'Confirmer le dépôt').click();
      await expect(nina.getByRole('alertdialog')).toContainText(answer);
      await topButton(nina, 'OK').click();
    }

    await topButton(nina, 'Retour').click();
    await goTo(nina, 'Publique');
    await tab(nina, 'Récentes').click();
    const fruit = opinion(nina, 'Mangue ou ananas ?');
    await fruit.getByRole('button', { name: 'Cadeaux' }).click();
    await nina.getByRole('radio', { name: /^Café/ }).click();
    await topButton(nina, 'Envoyer').click();
    await expect(nina.getByRole('alertdialog')).toContainText('395 coin(s)');
    await topButton(nina, 'OK').click();
    await fruit.getByRole('button', { name: /^Partager/ }).click();
    await topButton(nina, 'Partager sur mon profil').click();
    await nina.getByPlaceholder('Dites quelque chose...').fill('Votez mangue');
    await topButton(nina, 'Partager').click();
    await expect(nina.getByText('Votre opinion a été partagé.')).toBeVisible();
  });

  await test.step('Awa blocks Nina, who disappears from all loaded lists', async () => {
    await goTo(awa, 'Publique');
    await tab(awa, 'Récentes').click();
    await opinion(awa, 'Votez mangue')
      .getByRole('link', { name: /^Nina Okafor/ })
      .first()
      .click();
    await awa.getByRole('button', { name: 'Options' }).first().click();
    await awa.getByRole('menuitem', { name: 'Bloquer Nina Okafor' }).click();
    await topButton(awa, 'Confirmer').click();
    await expect(awa.getByRole('link', { name: /^En attente/ })).toBeVisible(); // Awa's own audience
    await goTo(awa, 'Publique');
    await expect(opinion(awa, 'Mangue ou ananas ?')).toBeVisible();
    await expect(opinion(awa, 'Mangue ou ananas ?').getByRole('link', { name: '@Awa Koné' })).toBeHidden(); // her comment
    await expect(opinion(awa, 'Votez mangue')).toBeHidden();
  });
  await nina.context().close();
});
