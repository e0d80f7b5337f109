import type { Page } from '@playwright/test';
import { button, closeAlert, expect, password } from './fixtures';

export async function openSettings(page: Page, name: string) {
  await page.getByRole('tab', { name: 'Agoras' }).click(); // any screen whose header has the button "Mon profil"
  await page.getByRole('button', { name: 'Mon profil' }).click();
  await button(page, 'Paramètres').click();
  await expect(page.getByRole('heading', { name: `Paramètres - ${name}` })).toBeVisible();
}

export async function addAccount(page: Page, name: string) {
  await button(page, 'Ajouter un compte').click();
  await page.getByPlaceholder('Email ou Matricule').fill(`${name}@vokari.example`);
  await page.getByPlaceholder('Mot de passe').fill(password);
  await button(page, 'Se connecter').click();
  await closeAlert(page, 'Compte ajouté.');
}

export async function switchTo(page: Page, name: string) {
  await page.getByRole('button', { name: `Se connecter à ${name}` }).click();
  await expect(page.getByText('Connexion en cours...')).toBeVisible();
  await openSettings(page, name);
}
