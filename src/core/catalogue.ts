import { Injectable } from '@angular/core';
@Injectable({ providedIn: 'root' })
export class Catalogue {
  complete = false;
  keyValues = {};
}
