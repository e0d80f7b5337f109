import type { Page } from '@playwright/test';
import { expect, signIn, test } from './fixtures';
import { apiAs } from './apiAs';

type Opinion = { sond_id: number; can_user_vote: 0 | 1; options: { opt_id: number }[] };

const bellWith = (page: Page, count: number) =>
  page.getByRole('button', { name: `Notifications, non lues : ${count}`, exact: true });

test('the bell counts each action of another user once', async ({ page, app }) => {
  await page.clock.install();
  const dan = await apiAs('dan', app.api);
  const firstLoad = page.waitForResponse('**/api/confirm-notifications');
  await signIn(page, 'awa');
  await firstLoad; // notifications of the first load don't count
  const awa = 1;
  // A poll is skipped while the previous one is still running.
  const expectAtNextPoll = (count: number) =>
    expect(async () => {
      await page.clock.fastForward(10_000);
      await expect(bellWith(page, count)).toBeVisible({ timeout: 2000 });
    }).toPass({ timeout: 15_000 });

  await dan('DELETE', 'api/profile/request-cancel-buddy', { user_id: awa });
  expect(await dan('POST', 'api/profile/request-buddy', { user_id: awa })).toMatchObject({ success: true });
  await expectAtNextPoll(1);

  const { opinions } = await dan('GET', `api/profile/user-profile-opinions/${awa}?page=1`);
  const poll = (opinions.data as Opinion[]).find((opinion) => opinion.can_user_vote && opinion.options.length > 0)!;
  await dan('POST', 'api/votes', { vote_opinion: poll.sond_id, vote_option: poll.options[0]!.opt_id });
  const comment = new FormData();
  comment.set('com_sond', String(poll.sond_id));
  comment.set('com_text', 'Bien vu !');
  expect(await dan('POST', 'api/comments/v2/store', comment)).toMatchObject({ success: true });
  await expectAtNextPoll(3);
  for (let polls = 0; polls < 3; polls++) {
    await page.clock.fastForward(10_000);
    await page.waitForTimeout(200);
  }
  await expect(bellWith(page, 3)).toBeVisible();
});

test('a push notification shows in the open app, and a tap opens its link', async ({ page, app }) => {
  const dan = await apiAs('dan', app.api);
  const registered = page.waitForResponse('**/api/user/update-notifications-token');
  await signIn(page, 'awa');
  await registered;
  const { user_notif_token } = await dan('GET', 'api/user/get-notifications-token/1');
  await dan('POST', 'outside/push/--/api/v2/push/send', {
    to: user_notif_token.user_notif_token,
    title: 'Dan a commenté votre opinion',
    data: { url: `${app.api}/outside/web/opinion/select/0/12` },
  });
  await page.getByText('Dan a commenté votre opinion').click();
  await expect(page).toHaveURL(/\/opinion\/select\/0\/12/);
});

test('the chat tab counts every message without polling, also after the live channel was down', async ({
  page,
  app,
  backend,
}) => {
  await page.clock.install();
  const awa = await apiAs('awa', app.api);
  await awa('PUT', 'api/one/2/mute'); // so no push notification announces the messages either
  const ben = await apiAs('ben', app.api);
  const write = () => ben('POST', 'api/sendMessage', { receiver_id: 1, chat_messages_text: 'Tu viens ?' });
  const unread = (count: number) => page.getByRole('tab', { name: 'One-to-one' }).getByText(String(count));
  let loads = 0;
  page.on('request', (request) => (loads += request.url().includes('/api/my-messages') ? 1 : 0));

  const isSubscribed = page.waitForEvent('websocket').then((socket) =>
    socket.waitForEvent('framereceived', {
      predicate: ({ payload }) => `${payload}`.includes('subscription_succeeded'),
    }),
  );
  await signIn(page, 'awa');
  await isSubscribed;
  await page.waitForTimeout(500);
  await expect(unread(3)).toBeVisible();
  const wait = async () => {
    await page.clock.fastForward(10_000);
    await page.waitForTimeout(500);
  };
  await wait(); // after a sign-in, the messages are counted again once the list of blocked people has arrived
  loads = 0;
  await wait();
  expect(loads).toBe(0);
  await Promise.all([write(), write(), write()]);
  await expect(unread(6)).toBeVisible();

  await backend('dev/live', { close: 1 });
  await write();
  await backend('dev/live', { close: 0 });
  await expect(unread(7)).toBeVisible();
});

test('a new version in the store is offered once, 40 seconds after the start', async ({ page, backend }) => {
  await page.clock.install();
  const versions = [{ current_android_version: '99.0', current_ios_version: '99.0', current_huawei_version: '99.0' }];
  await backend('dev/rule', { method: 'GET', path: 'api/app-versions-list', body: { success: true, versions } });
  const started = page.waitForRequest(/types_recompenses/); // starts after the first frame, like the timer of the offer
  await signIn(page, 'awa');
  await started;
  const offer = page.getByRole('dialog', { name: 'Une nouvelle version est disponible.' });
  await page.clock.fastForward(20_000);
  await expect(offer).toBeHidden();
  await page.clock.fastForward(21_000);
  await expect(offer).toBeVisible();
  await offer.getByRole('button', { name: 'Plus tard' }).last().click();
  await expect(offer).toBeHidden();
});

test('an expired token signs out at the next start', async ({ page, backend }) => {
  await signIn(page, 'awa');
  await backend('dev/rule', { method: 'GET', path: 'api/get-user', times: 9, status: 401, body: '<h1>No</h1>' });
  await page.reload();
  await expect(page.getByPlaceholder('Email ou Matricule')).toBeVisible();
  await backend('dev/reset');
  await page.reload();
  await expect(page.getByPlaceholder('Email ou Matricule')).toBeVisible();
});

test.describe('on a new phone', () => {
  test.use({ hasConsented: false });

  test('the app explains its permissions until the user goes on', async ({ page }) => {
    await signIn(page, 'awa');
    const explainer = page.getByRole('dialog', { name: /^Autoriser l'accès/ });
    await expect(explainer).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(explainer).toBeHidden();
    await page.reload();
    const registered = page.waitForResponse('**/api/user/update-notifications-token');
    await explainer.getByRole('button', { name: 'Continuer' }).click();
    await registered;
    await page.reload();
    await expect(page.getByRole('tab', { name: 'Publique' })).toBeVisible();
    await page.waitForTimeout(1000);
    await expect(explainer).toBeHidden();
  });
});
