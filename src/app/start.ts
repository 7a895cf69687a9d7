import {
  ErrorHandler,
  Injector,
  NgZone,
  inject,
  provideAppInitializer,
  provideZoneChangeDetection,
  type Type,
} from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY, bootstrapApplication } from '@angular/platform-browser';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { initialize, setPlatformOptions, type IonicConfig } from '@ionic/core/components';
import { guardDoubleTaps } from '../core/screen/double-tap';
import { Resource } from '../core/state/resource';
import { Overtaken } from '../core/server/overtaken';
import { SETTINGS, readSettings } from '../core/server/settings';
import { screen } from '../platform/screen';

/** A page that opens is named to screen readers; after going back, they go on where they were. */
const LOOK: IonicConfig = { mode: 'md', focusManagerPriority: ['heading'], rippleEffect: false };

/** What Ionic's own `provideIonicAngular` gives, without the router, modals and popovers: the first screen has none. */
const IONIC = [
  { provide: ConfigToken, useValue: LOOK },
  provideAppInitializer(() => {
    const zone = inject(NgZone);
    // Ionic's parts draw themselves in many small steps; no page need be checked after each.
    setPlatformOptions({ raf: (draw) => zone.runOutsideAngular(() => requestAnimationFrame(draw)) });
    document.documentElement.classList.add('ion-ce');
    initialize(LOOK);
  }),
  AngularDelegate,
];

/** What nobody foresaw is told, too: a page that stopped halfway must not look like one that is done. */
class ToldErrors implements ErrorHandler {
  private readonly injector = inject(Injector);
  private toldAt = -Infinity;

  handleError(error: unknown): void {
    if (((error as { rejection?: unknown } | undefined)?.rejection ?? error) instanceof Overtaken) return;
    console.error('Unforeseen:', error);
    // What goes wrong each time the screen is drawn would otherwise bury it under notices.
    if (performance.now() - this.toldAt < 4000) return;
    this.toldAt = performance.now();
    this.injector.get(Resource).showError(new Error('unexpected'));
  }
}

/** Starts the app with its settings, or says why it cannot. */
export async function start(root: Type<unknown>): Promise<void> {
  try {
    const settings = await readSettings();
    guardDoubleTaps();
    await bootstrapApplication(root, {
      providers: [
        provideZoneChangeDetection({ eventCoalescing: true }),
        IONIC,
        // A page that opens again finds its styles; taking them away and back makes the browser judge every element anew.
        { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
        { provide: SETTINGS, useValue: settings },
        { provide: ErrorHandler, useClass: ToldErrors },
      ],
    });
  } catch (problem) {
    const text = document.createElement('p');
    text.className = 'ion-padding';
    text.setAttribute('role', 'alert');
    text.textContent = `The app could not start. ${problem instanceof Error ? problem.message : ''}`;
    document.body.replaceChildren(text);
    // The splash picture would hide it.
    void screen.show();
  }
}
