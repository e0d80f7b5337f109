import type { Page } from '@playwright/test';
import axe from 'axe-core';

const languageCodes = '[aria-label*=", traduire en "]';

/**
 * Colours of the design whose contrast is below 4.5:1, with the elements in which that is accepted. In all other
 * elements it is a fault.
 */
const acceptedColours = [
  { usedFor: 'idle labels of the tab bar', colours: '#7798af on #ffffff', within: '[role=tab]' },
  { usedFor: 'idle top tabs', colours: '#808080 on #ffffff', within: '[role=tab]' },
  { usedFor: 'the languages under a caption', colours: '#808080 on #ffffff', within: languageCodes },
  { usedFor: 'the languages in a comment', colours: '#808080 on #f2f2f4', within: languageCodes },
  { usedFor: 'mentions in a comment', colours: '#1880a1 on #f2f2f4', within: '[data-testid^="comment-"] [role=link]' },
  { usedFor: 'counts on a red badge', colours: '#ffffff on #ff0000', words: /^\d+\+?$/ },
  { usedFor: 'the label of a sponsored opinion', colours: '#ffa000 on #ffffff', words: /^Sponsor/ },
  { usedFor: 'the label of an edited opinion', colours: '#808080 on #ffffff', words: /^Dernière modification/ },
  { usedFor: 'gains in the wallet', colours: '#28a745 on #ffffff', words: /^[$+]\d/ },
  { usedFor: 'coins spent', colours: '#ff0000 on #ffffff', words: /^-?\d+ coins?$/ },
  { usedFor: 'the rise of an audience', colours: '#5bb450 on #ffffff', words: /^\([\d.]+%/ },
  { usedFor: 'the fall of an audience', colours: '#ff0000 on #ffffff', words: /^\(-[\d.]+%/ },
  { usedFor: 'the days of a conversation', colours: '#ffffff on #2296ba', within: '[data-testid=day]' },
  { usedFor: 'a poor match', colours: '#ff0000 on #ffffff', words: /^[\d.]+%$/ },
  {
    usedFor: 'errors and deleting',
    colours: '#e74c3c on #ffffff',
    within: '[role=alert], [role=button], [role=menuitem]',
  },
];

/** Controls that may be smaller than the 44 points of a comfortable touch target, since they have no space for that. */
const smallControls = [
  { selector: languageCodes, minSize: 17 },
  // Below the name of a person.
  { selector: '[aria-label^="Compatibilité "], [aria-label="Ajoutez vos badges"]', minSize: 24 },
  { selector: '[aria-label^="Cadeaux"]', minSize: 28 }, // between the languages and the media
  { selector: '[aria-label^="Devenir fan de "]', minSize: 22 }, // on a person's picture
  { selector: '[data-testid="comment-author"]', minSize: 24 }, // the picture next to it opens the same profile
];

async function isAcceptedColour(page: Page, { any, target }: axe.NodeResult) {
  const data = any.find(({ id }) => id === 'color-contrast')?.data as { fgColor: string; bgColor: string } | undefined;
  const accepted = acceptedColours.filter(({ colours }) => colours === `${data?.fgColor} on ${data?.bgColor}`);
  return (
    accepted.length > 0 &&
    page.evaluate(
      ({ selector, places }) => {
        const text = document.querySelector(selector);
        return places.some(({ within, words }) =>
          within ? text?.closest(within) : words?.test(text?.textContent ?? ''),
        );
      },
      { selector: String(target), places: accepted },
    )
  );
}

const options: axe.RunOptions = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
  resultTypes: ['violations'],
  preload: false,
  // Axe joins the lines of a control without spaces; `faultsOfControls` checks this instead.
  rules: { 'label-content-name-mismatch': { enabled: false } },
};

async function findingsOfAxe(page: Page) {
  if (await page.evaluate(() => !('axe' in window))) await page.evaluate(axe.source);
  const { violations } = await page.evaluate(
    (given) => (window as unknown as { axe: typeof axe }).axe.run(given),
    options,
  );
  const findings = [];
  for (const { id, nodes } of violations) {
    for (const node of nodes) {
      if (await isAcceptedColour(page, node)) continue;
      findings.push(`${id}: ${node.html.replace(/ (class|style)="[^"]*"/g, '')} ${node.failureSummary}`);
    }
  }
  return findings;
}

/** Runs in the page. Checks that each control is large enough, and that its label contains its visible words. */
function faultsOfControls(exceptions: typeof smallControls) {
  const isLarge = (element: Element) => {
    const { width, height } = element.getBoundingClientRect();
    const minSize = exceptions.find(({ selector }) => element.matches(selector))?.minSize ?? 44;
    return Math.min(width, height) > minSize - 0.5;
  };
  // A field may be small if a tap on its frame, or on a frame around that one, focuses it.
  const isInLargeFrame = (element: Element): boolean => {
    const frame = element.parentElement?.closest('[tabindex="-1"]:not([role])'); // a `TouchArea`
    return !!frame && (isLarge(frame) || isInLargeFrame(frame));
  };
  const isFieldInLargeFrame = (control: Element) => control.matches('input, textarea') && isInLargeFrame(control);
  const isLinkInText = (control: Element) => getComputedStyle(control).display === 'inline';

  function* faultsOf(control: HTMLElement) {
    const { ariaLabel, innerText, role } = control;
    const { width, height } = control.getBoundingClientRect();
    if (!isLarge(control) && !isFieldInLargeFrame(control) && !isLinkInText(control)) {
      yield `too small: "${ariaLabel ?? innerText}", ${width} × ${height}`;
    }
    const words = role === 'combobox' ? [] : (innerText.match(/\p{L}+/gu) ?? []); // a combobox shows its value
    if (ariaLabel && !words.every((word) => ariaLabel.toLowerCase().includes(word.toLowerCase()))) {
      yield `the label "${ariaLabel}" lacks words of "${innerText}"`;
    }
  }

  const roles = ['button', 'link', 'tab', 'checkbox', 'radio', 'switch', 'combobox', 'menuitem', 'slider'];
  return [...document.querySelectorAll<HTMLElement>(`input, textarea, ${roles.map((role) => `[role=${role}]`)}`)]
    .filter((control) => control.checkVisibility() && !control.closest('[inert], [aria-hidden=true]'))
    .flatMap((control) => [...faultsOf(control)]);
}

/** All accessibility faults of the current page: those that axe finds, small controls and wrong labels. */
export async function accessibilityFaults(page: Page) {
  return [...new Set([...(await findingsOfAxe(page)), ...(await page.evaluate(faultsOfControls, smallControls))])];
}
