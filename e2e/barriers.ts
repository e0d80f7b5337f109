import type { Page } from '@playwright/test';
import axe from 'axe-core';

/** The product's own colours that stay under 4.5:1. Any other text that does is a fault. */
const ownColours = [
  { what: 'idle labels of the tab bar', text: '#7798af', ground: '#ffffff' },
  { what: 'idle top tabs, the languages under a caption', text: '#808080', ground: '#ffffff' },
  { what: 'counts on a red badge', text: '#ffffff', ground: '#ff0000' },
  { what: 'a poor match', text: '#ff0000', ground: '#ffffff' },
  { what: 'errors and deleting', text: '#e74c3c', ground: '#ffffff' },
];

function isOwnColour({ any }: axe.NodeResult) {
  const data = any.find(({ id }) => id === 'color-contrast')?.data as { fgColor: string; bgColor: string } | undefined;
  return ownColours.some(({ text, ground }) => data?.fgColor === text && data.bgColor === ground);
}

const options: axe.RunOptions = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
  resultTypes: ['violations'],
  preload: false,
  rules: { 'label-content-name-mismatch': { enabled: false } }, // it runs the lines of a control together; see below
};

async function findingsOfAxe(page: Page) {
  if (await page.evaluate(() => !('axe' in window))) await page.evaluate(axe.source);
  const { violations } = await page.evaluate(
    (given) => (window as unknown as { axe: typeof axe }).axe.run(given),
    options,
  );
  return violations.flatMap(({ id, nodes }) =>
    nodes
      .filter((node) => !isOwnColour(node))
      .map(({ html, failureSummary }) => `${id}: ${html.replace(/ (class|style)="[^"]*"/g, '')} ${failureSummary}`),
  );
}

/** Runs in the page: every control is large enough for a finger, and its label holds the words that it shows. */
function faultsOfControls() {
  const isLarge = (element: Element) => {
    const { width, height } = element.getBoundingClientRect();
    return Math.min(width, height) > 43.5;
  };
  const isInLargeFrame = (element: Element): boolean => {
    const frame = element.parentElement?.closest('[tabindex="-1"]:not([role])');
    return !!frame && (isLarge(frame) || isInLargeFrame(frame));
  };
  // A field is as large as its frame. A link in a sentence, and the languages in their one line, are as large as words.
  const mayBeSmall = (control: HTMLElement) =>
    (control.matches('input, textarea') && isInLargeFrame(control)) ||
    getComputedStyle(control).display === 'inline' ||
    control.matches('[aria-label*=", traduire en "]');

  function* faultsOf(control: HTMLElement) {
    const { ariaLabel, innerText, role } = control;
    const { width, height } = control.getBoundingClientRect();
    if (!isLarge(control) && !mayBeSmall(control)) yield `too small: "${ariaLabel ?? innerText}", ${width} × ${height}`;
    const words = role === 'combobox' ? [] : (innerText.match(/\p{L}+/gu) ?? []); // that one shows its value
    if (ariaLabel && !words.every((word) => ariaLabel.toLowerCase().includes(word.toLowerCase()))) {
      yield `the label "${ariaLabel}" lacks words of "${innerText}"`;
    }
  }

  const roles = ['button', 'link', 'tab', 'checkbox', 'radio', 'switch', 'combobox', 'menuitem', 'slider'];
  return [...document.querySelectorAll<HTMLElement>(`input, textarea, ${roles.map((role) => `[role=${role}]`)}`)]
    .filter((control) => control.checkVisibility() && !control.closest('[inert], [aria-hidden=true]'))
    .flatMap((control) => [...faultsOf(control)]);
}

/** What stands in the way of a screen reader, of weak eyes or of a finger, on the page as it is now. */
export async function barriers(page: Page) {
  return [...new Set([...(await findingsOfAxe(page)), ...(await page.evaluate(faultsOfControls))])];
}
