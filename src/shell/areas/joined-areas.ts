import type { Area } from '../../engine/area';
import type { DynamicComponentManifest } from '../../engine/hosting/dynamic-component-manifest';
import type { ServiceTaskManifest } from '../../engine/service-tasks/service-task-manifest';
import { layoutArea } from '../../layout/layout.area';
import { reportsArea } from '../../reports/reports.area';
import type { AnswerHandlerLoaders } from '../../sync/answers/answer-handler';
import { callArea } from '../../tasks/call/call.area';
import { customerArea } from '../../tasks/customer/customer.area';
import { deviceArea } from '../../tasks/device/device.area';
import { materialArea } from '../../tasks/material/material.area';
import { tourArea } from '../../tasks/tour/tour.area';
import { workflowArea } from '../../tasks/workflow/workflow.area';
import { workingTimeArea } from '../../tasks/working-time/working-time.area';

/** Everything that a workflow can name. Timers of services come before those of breaks. */
const areas: readonly Area[] = [
  layoutArea,
  reportsArea,
  tourArea,
  callArea,
  workingTimeArea,
  customerArea,
  materialArea,
  deviceArea,
  workflowArea,
];

export const screens: readonly DynamicComponentManifest[] = areas.flatMap(
  ({ screens = {}, drawnScreens = {} }) =>
    Object.entries({ ...screens, ...drawnScreens }).map(([componentId, loadComponent]) => ({
      componentId,
      loadComponent,
      isDrawn: componentId in drawnScreens,
    })),
);

export const serviceTasks: readonly ServiceTaskManifest[] = areas.flatMap(({ operations = {} }) =>
  Object.entries(operations).map(([impl, loadService]) => ({ impl, loadService })),
);

export const answerHandlers: AnswerHandlerLoaders = Object.assign({}, ...areas.map(({ answers }) => answers));

export const companionLoaders = areas.flatMap(({ companions = [] }) => companions);
