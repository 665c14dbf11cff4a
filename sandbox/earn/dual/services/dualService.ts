import type { Service } from '../../../core/service';
import { authenticatedRoute, publicRoute, route } from '../../../exchange/services/authenticatedRoute';
import type { Answers } from './answers';
import { dualBotAnswers } from './dualBotAnswers';
import { dualManagedAnswers } from './dualManagedAnswers';
import { dualOrderAnswers } from './dualOrderAnswers';
import { dualProductAnswers, hotTable } from './dualProductAnswers';
import { dualTrialAnswers } from './dualTrialAnswers';

const answers: Answers = {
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
    for (const [address, answer] of Object.entries(answers)) {
      const [method, path] = address.split(' ');
      route(app, method === 'GET' ? 'GET' : 'POST', [`/${path}/`], authenticatedRoute(world, answer));
    }
    app.get('/dual/show/hot_table/', publicRoute(world, hotTable));
  },
};
