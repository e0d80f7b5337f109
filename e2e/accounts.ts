import type { Page } from '@playwright/test';
import { expect, password } from './fixtures';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page) => page.getByRole('alertdialog');

export async function isTold(page: Page, words: string) {
  await expect(dialog(page)).toContainText(words);
  await dialog(page).getByRole('button', { name: 'OK' }).click();
}

export async function openSettings(page: Page, name: string) {
  await page.getByRole('tab', { name: 'Agoras' }).click();
  await page.getByRole('button', { name: 'Mon profil' }).click();
  await button(page, 'Paramètres').click();
  await expect(page.getByRole('heading', { name: `Paramètres - ${name}` })).toBeVisible();
}

export async function addAccount(page: Page, name: string) {
  await button(page, 'Ajouter un compte').click();
  await page.getByPlaceholder('Email ou Matricule').fill(`${name}@vokari.example`);
  await page.getByPlaceholder('Mot de passe').fill(password);
  await button(page, 'Se connecter').click();
  await isTold(page, 'Compte ajouté.');
}

export async function switchTo(page: Page, name: string) {
  await page.getByRole('button', { name: `Se connecter à ${name}` }).click();
  await expect(page.getByText('Connexion en cours...')).toBeVisible();
  await openSettings(page, name);
}
