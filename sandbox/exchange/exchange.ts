import { demoAccountOf } from '../account/accounts';
import type { World } from '../core/service';
import { perWorld } from '../user/perWorld';
import { createCore } from './core';
import { demoPastDuration, playDemoPast } from './demoPast';
import { createFutures } from './futures/futuresOrders';
import { createPositions } from './futures/positions';
import { createHoldings } from './holdings';
import { kinds } from './kinds/kinds';
import { createSpot } from './spot/spotOrders';

const createExchange = (world: World) => {
  const core = createCore(world, world.clock.now() - demoPastDuration);
  const spot = createSpot(core);
  const holdings = createHoldings(core, kinds);
  const positions = createPositions(core);
  playDemoPast({ core, spot, holdings }, demoAccountOf(world).userId);
  core.events.playTo(world.clock.now());
  return {
    ...core,
    spot,
    holdings,
    positions,
    futures: createFutures(core, positions),
    /** Lets everything happen that is due by now, and tells those whom it concerns. */
    catchUp: () => {
      core.events.playTo(world.clock.now());
      core.stream.flush();
    },
  };
};
export type Exchange = ReturnType<typeof createExchange>;

/** The one exchange of a sandbox, made with its first use. */
export const exchangeOf = perWorld(createExchange);
