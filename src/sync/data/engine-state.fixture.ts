import { Injectable } from '@angular/core';
import { State } from '@ngxs/store';
import { oxelEngineDefaults, OxelStateToken } from '../../state/oxel/oxel-engine-state';

/** The engine's records without the engine. */
@State({ name: OxelStateToken, defaults: oxelEngineDefaults })
@Injectable()
export class EngineStateFake {}
