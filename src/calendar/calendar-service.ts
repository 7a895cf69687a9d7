import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** What a calendar and the view that it places share; each calendar has its own. */
@Injectable()
export class CalendarService {
  queryMode = 'local';
  /** The views show the period that holds it; without one, that of today. */
  currentDate?: Date;
  /** The dates that the user has moved to in a view. */
  readonly currentDateChangedFromChildren$ = new Subject<Date>();
}
