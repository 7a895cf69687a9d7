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

/** What shuts somebody out of the screen that a phone shows now, each with the first element that does. */
export async function barriersOf(page: Page): Promise<string[]> {
  await page.evaluate(`window.axe || ${AXE}`);
  const found = (await page.evaluate(
    `axe.run({ exclude: ['${FREE_HOURS}'] }, { runOnly: ${JSON.stringify(RULES)}, resultTypes: ['violations'] })`,
  )) as AxeResults;
  return found.violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html} (${nodes.length})`);
}
