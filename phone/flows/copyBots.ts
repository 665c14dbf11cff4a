import { demoUserId } from '../../sandbox/core/demoAccount';
import { day } from '../../sandbox/core/spans';
import { dualLeader } from '../../sandbox/earn/dual/dualLeader';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { leaders } from '../../sandbox/exchange/demo/leaders';
import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { lockedKinds } from './botActions';
import { flowOf, profitSequence, readActions } from './botMenu';
import type { Flow } from './submit';
import { tryFlow } from './tryFlow';

const copyFlowOf = ({ id, kind: { type } }: Holding): Flow => {
  const page = [`open:BotFeedDetail hmOrderId=${id} hmOrderType=${type}`, 'Copy the bot'];
  // Opens the form for new bots of this type, with the settings of the copied one.
  if (type === 'dual_auto') {
    const steps = [...page, 'Set up my copy', 'Next', 'fill:Investment=500'];
    return { steps, change: 'earn.startDualBot', money: 'spends', record: { copy_from: id } };
  }
  // Plans that buy regularly have no total investment.
  const amount = type.endsWith('aip') ? 'fill:Each purchase=50' : 'fill:Investment=500';
  const record = { type, copy_from: id, copy_type: 'copy_trade' };
  return { steps: [...page, amount], change: 'bot.create', money: 'spends', record };
};

/**
 * Copies one published bot for each combination of bot type and kind of pair. After a week, takes profit out of the copies,
 * reinvests the rest, and closes them. Their leaders get a share. Returns the number of copies.
 */
export const copyBots = async (phone: Phone, faults: Pick<Faults, 'add'>) => {
  const { holdings } = phone.sandbox.exchange();
  const published = [...leaders, dualLeader]
    .flatMap(({ userId }) => holdings.of(userId))
    .filter(({ share }) => share?.isListed);
  const kinds = new Map(published.map((bot) => [`${bot.kind.type} ${bot.pair.kind}`, bot]));
  const earlier = new Set(holdings.of(demoUserId));
  for (const bot of kinds.values()) await tryFlow(phone, copyFlowOf(bot), faults);
  phone.sandbox.clock.shift(7 * day);
  const copies = holdings.of(demoUserId).filter((bot) => !earlier.has(bot) && isRunning(bot));
  for (const copy of copies) {
    if (lockedKinds.has(copy.kind.type)) continue;
    const actions = await readActions(phone, copy);
    for (const name of profitSequence) {
      const action = actions.find((one) => one.name === name);
      const flow = action && flowOf(copy, action);
      if (flow) await tryFlow(phone, flow, faults);
    }
  }
  return kinds.size;
};
