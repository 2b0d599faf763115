import type { ServiceTaskManifest } from '../../engine/service-tasks/service-task-manifest';

/** Every operation that a workflow can name. */
export const serviceTasks: readonly ServiceTaskManifest[] = [
  {
    impl: 'do-logout',
    loadService: async () => (await import('../../tasks/service/do-logout.service')).DoLogoutService,
  },
];
