// Simulates the exchange behind all trading services.

import { demoAccountOf, friendId } from '../account/accounts';
import { createCards } from '../card/cards/cards';
import { playDemoCards } from '../card/demoCards';
import { playDemoCardUse } from '../card/demoCardUse';
import { payDailyProfits } from '../card/earnings/dailyProfit';
import { payCardRebates } from '../card/earnings/rebates';
import { createCardMoney } from '../card/money/cardMoney';
import { createShops } from '../card/shops/shops';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { dualAutoBot } from '../earn/dual/auto/dualAutoKind';
import { playDemoDual } from '../earn/dual/dualDemo';
import { dualInvestment } from '../earn/dual/dualKind';
import { startDualLeader } from '../earn/dual/dualLeader';
import { dualTrial } from '../earn/dual/dualTrial';
import { dualManaged } from '../earn/dual/managed/managedKind';
import { playDemoLending } from '../earn/lending/lendingDemo';
import { structuredLoan } from '../earn/lending/lendingKind';
import { createEarn } from '../earn/staking/earn';
import { earnPastDuration, playDemoEarn } from '../earn/staking/earnDemo';
import { createChain } from '../onchain/chain/chain';
import { playDemoChain } from '../onchain/demoChain';
import { createOperations } from '../onchain/operations/operations';
import { playDemoPackets } from '../rewards/redPackets/demoPackets';
import { createPackets } from '../rewards/redPackets/packets';
import { playDemoInvited } from '../rewards/referrals/demoInvited';
import { payRebates } from '../rewards/referrals/rebates';
import { playDemoMovements } from '../wallet/demoMovements';
import { createMovements } from '../wallet/movements';
import { recordDailyTotals } from './balances/dayStarts';
import { createHoldings, type Holdings } from './bots/holdings';
import { createExchangeCore } from './core';
import { demoPastDuration, playDemoPast } from './demo/demoPast';
import { playFriendPast } from './demo/friendPast';
import { startLeaders } from './demo/leaders';
import { playRankedGrids } from './demo/rankedGrids';
import { createFutures } from './futures/futuresOrders';
import { createPositions } from './futures/positions';
import { copyBot } from './kinds/copy/copyBot';
import { createFuturesKinds } from './kinds/futuresKinds';
import { createSpotKinds } from './kinds/spotKinds';
import { createSpot } from './spot/spotOrders';

/**
 * The `play…` functions schedule the past events of accounts, and `core.events.playTo` runs them. Without `hasPast`, the demo
 * account has no history: playing it takes longer than tests of single bots.
 */
export const createExchange = (world: World, hasPast = true) => {
  const start = world.clock.now() - demoPastDuration;
  // Earn products have a longer history than the account's trades.
  const core = createExchangeCore(world, hasPast ? world.clock.now() - earnPastDuration : start);
  const rebates = payRebates(core, world);
  const earn = createEarn(core);
  if (hasPast) playDemoEarn(core, earn, demoAccountOf(world).userId);
  const spot = createSpot(core);
  const positions = createPositions(core);
  const spotKinds = createSpotKinds(positions);
  const holdings: Holdings = createHoldings(
    core,
    [
      ...spotKinds,
      ...createFuturesKinds(positions),
      structuredLoan,
      dualInvestment,
      dualAutoBot,
      dualTrial,
      dualManaged,
      copyBot(spotKinds, (id) => holdings.shared(id)),
    ],
    positions,
  );
  const futures = createFutures(core, positions);
  const chain = createChain(core);
  const movements = createMovements(core, chain);
  const onchain = createOperations(world, core, chain, movements);
  const packets = createPackets(core);
  const cards = createCards(core);
  const cardMoney = createCardMoney(world, core, earn.staking);
  const shops = createShops(core, cardMoney);
  payDailyProfits(world, core, cards);
  payCardRebates(world, core, { shops, cardMoney });
  // Starts before the history of the demo account, which has copied some of these bots.
  startLeaders(core, holdings, world.clock.now());
  // Advances to the start of the trading history, as the functions below schedule their events relative to the current time.
  core.events.playTo(start);
  const dayStartsOf = recordDailyTotals({ ...core, holdings, positions });
  startDualLeader(core, holdings);
  if (hasPast) {
    const { userId } = demoAccountOf(world);
    playRankedGrids(core, holdings, world.clock.now());
    playDemoPast({ core, spot, holdings }, userId);
    playDemoMovements(core, movements, userId);
    playDemoPackets(core, packets, userId);
    playDemoChain(core, onchain, userId, world.clock.now());
    playDemoCards(core, { cards, cardMoney, shops }, userId, world.clock.now());
    playDemoCardUse(world, core, { cards, cardMoney, shops }, userId, world.clock.now());
    playDemoLending(core, holdings, userId, world.clock.now());
    playDemoDual(core, holdings, userId);
    playFriendPast(core, { futures, holdings }, friendId);
    playDemoInvited(core, world, { spot, futures, holdings }, userId);
  }
  core.events.playTo(world.clock.now());
  // Events before the start of the sandbox are not sent to anyone.
  core.stream.flush();
  return {
    ...core,
    spot,
    holdings,
    positions,
    movements,
    onchain,
    packets,
    cards,
    cardMoney,
    shops,
    earn,
    rebates,
    /** Value of the user's balances at the start of today. */
    dayStartOf: (userId: string) => dayStartsOf(userId).at(-1),
    /** Value of the user's balances at the start of each of the last days, the latest last. */
    dayStartsOf,
    futures,
    /** Runs everything that is due by now, and sends the updates to the users' streams. */
    catchUp: () => {
      core.events.playTo(world.clock.now());
      core.stream.flush();
    },
  };
};
export type Exchange = ReturnType<typeof createExchange>;

/** The exchange of a sandbox, created at first use. */
export const exchangeOf = oncePerWorld((world) => createExchange(world));
