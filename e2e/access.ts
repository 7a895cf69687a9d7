import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Page } from 'playwright-core';
import type { AxeResults } from 'axe-core';

/** The checker itself, as it runs in a page. */
const AXE = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/** What WCAG 2.2 AA asks of a screen; its best practices are not among them. */
const RULES = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'];

/** An hour of the calendar is as high as what happens in it leaves it; WCAG allows it where the place has a meaning. */
const FREE_HOURS = '.calendar-cell > .free';

/** Milliseconds after which a page that was just coming stands, and the tap that brought it has faded. */
const STILL = 1000;

/** A small phone whose owner reads text twice as large. */
const SMALL = { width: 320, height: 568 };
const LARGE_TEXT = "document.documentElement.style.fontSize = '200%'";

/** What shuts somebody out of the screen that a phone shows now, with the elements that do. */
export async function barriersOf(page: Page): Promise<string[]> {
  await page.evaluate(`window.axe || ${AXE}`);
  const barriers = await checkTwice(page);
  const size = page.viewportSize()!;
  await page.setViewportSize(SMALL);
  await page.evaluate(LARGE_TEXT);
  const withLargeText = await checkTwice(page);
  await page.evaluate("document.documentElement.style.fontSize = ''");
  await page.setViewportSize(size);
  return [...barriers, ...withLargeText.map((barrier) => `With large text: ${barrier}`)];
}

/** What is still there once the screen stands. */
async function checkTwice(page: Page): Promise<string[]> {
  if (!(await check(page)).length) return [];
  await page.waitForTimeout(STILL);
  return check(page);
}

async function check(page: Page): Promise<string[]> {
  const options = { runOnly: RULES, resultTypes: ['violations'] };
  const { violations } = (await page.evaluate(
    `axe.run({ exclude: ['${FREE_HOURS}'] }, ${JSON.stringify(options)})`,
  )) as AxeResults;
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(
      ({ target, html, failureSummary }) => `${id} at ${target.join(' ')}: ${html} ${failureSummary}`,
    ),
  );
}
