import type { Page } from '@playwright/test';
import axe from 'axe-core';

/** The product's own colours that stay under 4.5:1. Any other text that does is a fault. */
const ownColours = [
  { what: 'idle labels of the tab bar', text: '#7798af', ground: '#ffffff' },
  { what: 'idle top tabs', text: '#808080', ground: '#ffffff' },
  { what: 'counts on a red badge', text: '#ffffff', ground: '#ff0000' },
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

/** Runs in the page. A link within a sentence is as large as its words; a field is as large as its frame. */
function smallTargets() {
  const isLarge = (element: Element) => {
    const { width, height } = element.getBoundingClientRect();
    return Math.min(width, height) > 43.5;
  };
  const isInLargeFrame = (element: Element): boolean => {
    const frame = element.parentElement?.closest('[tabindex="-1"]:not([role])');
    return !!frame && (isLarge(frame) || isInLargeFrame(frame));
  };
  const roles = ['button', 'link', 'tab', 'checkbox', 'radio', 'switch', 'combobox', 'menuitem', 'slider'];
  return [...document.querySelectorAll(['input', 'textarea', ...roles.map((role) => `[role=${role}]`)].join())]
    .filter((element) => element.checkVisibility() && !element.closest('[inert], [aria-hidden=true]'))
    .filter((element) => getComputedStyle(element).display !== 'inline')
    .filter((element) => !isLarge(element) && !(element.matches('input, textarea') && isInLargeFrame(element)))
    .map((element) => {
      const { width, height } = element.getBoundingClientRect();
      return `under 44 points: "${element.ariaLabel ?? element.textContent}" is ${width} × ${height}`;
    });
}

/** What stands in the way of a screen reader, of weak eyes or of a finger, on the page as it is now. */
export async function barriers(page: Page) {
  return [...new Set([...(await findingsOfAxe(page)), ...(await page.evaluate(smallTargets))])];
}
