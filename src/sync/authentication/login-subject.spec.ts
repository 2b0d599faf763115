/*
 * Puts a state into the store as a restart would restore it and checks what LoginSubject makes of
 * it, with one case for each condition that can fail.
 */
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStates, State, Store } from '@ngxs/store';
import { SetActiveResource } from '../../state/app/app.actions';
import { Device, startOn } from '../transport/server-access.fixture';
import { LoginSubject } from './login-subject';

/**
 * Gives the store a slice named "oxel" for the cases to fill.
 */
@State({ name: 'oxel', defaults: {} })
@Injectable()
class RestoredOxelState {}

describe('LoginSubject', () => {
  it.each([
    [
      'a workflow that has a number only',
      { workflow: { No: 3, Version: 0 }, currentProcess: undefined },
      'R17',
      true,
    ],
    ['no started workflow', { workflow: { No: 3, Version: 1 } }, 'R17', false],
    ['no workflow', { workflow: { No: 0, Version: 0 }, currentProcess: 'p' }, 'R17', false],
    ['nobody logged in', { workflow: { No: 3, Version: 1 }, currentProcess: 'p' }, '', false],
  ])('after a start with %s', (_case, oxel, resource, isLoggedIn) => {
    startOn(new Device(), [], [provideStates([RestoredOxelState])]);
    const store = TestBed.inject(Store);
    // reset replaces the whole state, so the other slices are copied along.
    store.reset({ ...store.snapshot(), oxel });
    store.dispatch(new SetActiveResource(resource));
    const login = TestBed.inject(LoginSubject);
    // Restored state alone changes nothing; the subject stays false until checkLogin is called.
    expect(login.value).toBe(false);
    login.checkLogin();
    expect(login.value).toBe(isLoggedIn);
  });
});
