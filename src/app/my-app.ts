import { Component, ViewChild, inject, type AfterViewInit } from '@angular/core';
import { IonApp, IonNav } from '@ionic/angular';
import { Opener } from './pages';

@Component({
  selector: 'my-app',
  imports: [IonApp, IonNav],
  template: '<ion-app><ion-nav [animated]="false" /></ion-app>',
})
export class MyApp implements AfterViewInit {
  @ViewChild(IonNav) private readonly nav!: IonNav;
  private readonly opener = inject(Opener);

  ngAfterViewInit(): void {
    this.opener.rootNav = this.nav;
    void this.opener.setRoot('SignIn', { hello: 1 });
  }
}
