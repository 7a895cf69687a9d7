import { execFileSync } from 'node:child_process';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { PracticeHospital } from '../practice/hospital';

export type Language = 'en' | 'ar';

/** Where Chromium or Chrome is on this machine. */
export function browserPath(): string {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  for (const name of names) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
    } catch {
      // The next name may be there.
    }
  }
  if (process.env['CHROME_PATH']) return process.env['CHROME_PATH'];
  throw new Error('No Chromium or Chrome was found. Install one, or name it in CHROME_PATH.');
}

export interface PhoneOptions {
  language?: Language;
  /** Where the phone says it is. */
  place?: { latitude: number; longitude: number };
  /** Runs in the page before the app does. */
  before?: string;
}

/** A practice hospital with the built app, and phones to use it with. One for each test file. */
export class Desk {
  private constructor(
    readonly hospital: PracticeHospital,
    readonly address: string,
    private readonly browser: Browser,
  ) {}

  /** `build`: the folder in dist that the phones get; "workbench" shows single pages and popovers. */
  static async open(build: 'app' | 'workbench' | 'bare' = 'app'): Promise<Desk> {
    const hospital = new PracticeHospital(new URL(`../dist/${build}`, import.meta.url).pathname);
    const browser = await chromium.launch({ executablePath: browserPath(), args: ['--disable-quic'] });
    return new Desk(hospital, await hospital.listen(), browser);
  }

  /** A phone as it comes out of the box, with the app opened. */
  async phone({ language, place, before }: PhoneOptions = {}): Promise<Page> {
    const context: BrowserContext = await this.browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      hasTouch: true,
      isMobile: true,
      permissions: ['clipboard-read', 'clipboard-write', ...(place ? ['geolocation'] : [])],
      geolocation: place,
    });
    context.setDefaultTimeout(10_000);
    if (language)
      await context.addInitScript(
        `localStorage.getItem('selectLang') ?? localStorage.setItem('selectLang', '${language}')`,
      );
    if (before) await context.addInitScript(before);
    const page = await context.newPage();
    page.on('pageerror', (error) => console.error('page error:', error.message));
    await page.goto(`${this.address}/?ionic:animated=false&ionic:hardwareBackButton=true`);
    return page;
  }

  async close(): Promise<void> {
    await this.browser.close();
    await this.hospital.close();
  }
}
