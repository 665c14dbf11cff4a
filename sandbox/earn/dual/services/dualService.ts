// Simulates the service for dual investments.

import type { Service } from '../../../core/service';
import { authenticatedRoute, publicRoute, route } from '../../../exchange/services/authenticatedRoute';
import type { DualRoutes } from './answers';
import { dualBotRoutes } from './dualBotRoutes';
import { dualManagedRoutes } from './dualManagedRoutes';
import { dualOrderRoutes } from './dualOrderRoutes';
import { dualProductRoutes, hotTable } from './dualProductRoutes';
import { dualTrialRoutes } from './dualTrialRoutes';

const routes: DualRoutes = {
  ...dualProductRoutes,
  ...dualOrderRoutes,
  ...dualBotRoutes,
  ...dualTrialRoutes,
  ...dualManagedRoutes,
};

/** Dual investments, and bots that invest in them. */
export const dualService: Service = {
  hosts: ['FM_HOST', 'FMHostV2'],
  register: (app, world) => {
    for (const [methodAndPath, handler] of Object.entries(routes)) {
      const [method, path] = methodAndPath.split(' ');
      route(app, method === 'GET' ? 'GET' : 'POST', [`/${path}/`], authenticatedRoute(world, handler));
    }
    // Guests can request this list, too. All routes above require signing in.
    app.get('/dual/show/hot_table/', publicRoute(world, hotTable));
  },
};
