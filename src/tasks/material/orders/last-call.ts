import { Injectable } from '@angular/core';

/** The call whose orders were looked at last: a list that is opened outside of a call still shows them. */
@Injectable({ providedIn: 'root' })
export class LastCall {
  id?: string;
}
