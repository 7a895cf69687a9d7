import { provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular';
import { MyApp } from './app/my-app';
import { SETTINGS, readSettings } from './core/settings';

readSettings()
  .then((settings) =>
    bootstrapApplication(MyApp, {
      providers: [
        provideZoneChangeDetection({ eventCoalescing: true }),
        provideIonicAngular({ mode: 'md' }),
        { provide: SETTINGS, useValue: settings },
      ],
    }),
  )
  .catch((problem: unknown) => {
    const text = document.createElement('p');
    text.setAttribute('role', 'alert');
    text.textContent = `The app could not start. ${problem instanceof Error ? problem.message : ''}`;
    document.body.replaceChildren(text);
  });
