import { leaders } from '../../sandbox/exchange/demo/leaders';
import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { tryFlow } from './tryFlow';

/** Copies one published bot for each combination of bot type and kind of pair. Returns the number of copies. */
export const copyBots = async (phone: Phone, faults: Pick<Faults, 'add'>) => {
  const { holdings } = phone.sandbox.exchange();
  const published = leaders
    .flatMap(({ userId }) => holdings.of(userId))
    .filter(({ share }) => share?.isListed);
  const kinds = new Map(published.map((bot) => [`${bot.kind.type} ${bot.pair.kind}`, bot]));
  for (const { id, kind } of kinds.values()) {
    const page = `open:BotFeedDetail hmOrderId=${id} hmOrderType=${kind.type}`;
    // Plans that buy regularly have no total investment.
    const amount = kind.type.endsWith('aip') ? 'fill:Each purchase=50' : 'fill:Investment=500';
    const steps = [page, 'Copy the bot', amount];
    const record = { type: kind.type, copy_from: id, copy_type: 'copy_trade' };
    await tryFlow(phone, { steps, change: 'bot.create', money: 'spends', record }, faults);
  }
  return kinds.size;
};
