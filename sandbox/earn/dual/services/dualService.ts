import type { Service } from '../../../core/service';
import { authenticatedRoute, publicRoute, route } from '../../../exchange/services/authenticatedRoute';
import type { Answers } from './answers';
import { dualBotAnswers } from './dualBotAnswers';
import { dualManagedAnswers } from './dualManagedAnswers';
import { dualOrderAnswers } from './dualOrderAnswers';
import { dualProductAnswers, hotTable } from './dualProductAnswers';
import { dualTrialAnswers } from './dualTrialAnswers';

const routes: Answers = {
  ...dualProductAnswers,
  ...dualOrderAnswers,
  ...dualBotAnswers,
  ...dualTrialAnswers,
  ...dualManagedAnswers,
};

/** Dual investments, and bots that invest in them. */
export const dualService: Service = {
  hosts: ['FM_HOST', 'FMHostV2'],
  register: (app, world) => {
    for (const [methodAndPath, handler] of Object.entries(routes)) {
      const [method, path] = methodAndPath.split(' ');
      route(app, method === 'GET' ? 'GET' : 'POST', [`/${path}/`], authenticatedRoute(world, handler));
    }
    app.get('/dual/show/hot_table/', publicRoute(world, hotTable));
  },
};
