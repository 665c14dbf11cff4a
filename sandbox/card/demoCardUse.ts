import { friendId, friendPhone } from '../account/accounts';
import type { World } from '../core/service';
import { day, minute } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { money } from '../exchange/money';
import { invitedBy } from '../referrals/invitations';
import { askForApproval, decide, findApproval } from './approvals/approvals';
import { bookTrip } from './benefits/trips';
import { type Card, cardCoin, type Cards } from './cards/cards';
import { drawReceipt } from './files/drawReceipt';
import { keepFile } from './files/sensitiveFiles';
import type { CardMoney } from './money/cardMoney';
import { moveDelivery } from './physical/deliveries';
import type { Shops } from './shops/shops';

const trips = [
  [8, 'HOTEL', 'Three nights in Porto', '310', 3],
  [10, 'INTERNATIONAL_FLIGHT', 'Dublin to Lisbon and back', '264.50', 9],
  [21, 'HOTEL', 'A night in Galway', '118', 2],
  [24, 'HOTEL', 'Two nights in Bergen', '205', 1, 'cancelled'],
  [27, 'FLIGHT_HOTEL_PACKAGE', 'A week on Madeira', '940', 12],
] as const;

/** Plays the demo account's approvals, trips and vouchers. Its friend account owns a delivered VIP card. */
export const playDemoCardUse = (
  world: World,
  core: ExchangeCore,
  { cards, cardMoney, shops }: { cards: Cards; cardMoney: CardMoney; shops: Shops },
  userId: string,
  now: number,
) => {
  const { events, ledger } = core;
  const start = events.now();
  const after = (days: number, act: () => void) => events.at(start + days * day, act);
  const cardOf = (type: Card['type']) => cards.ownedBy(userId).find((card) => card.type === type);

  after(3, () => {
    const vip = cards.add({
      type: 'VIP',
      ownerId: friendId,
      holder: 'FRIEND OF DEMO',
      phone: friendPhone,
      points: 350,
      address: { region: 'IE', city: 'Cork', street: 'Quay', house_number: '4', post_code: 'T12 AB34' },
    });
    ledger.move(houseAccount, `${friendId}/spot`, cardCoin, money('2500'), 'purchase', vip.id);
    cardMoney.transferIn(vip, '0', { amount: money('2500') });
    const pay = (merchant: string, amount: string) => () =>
      shops.buy(vip, { merchant, amount: money(amount), currency: 'EUR' });
    after(12.8, pay('Velvet Table', '94'));
    after(20.6, pay('Opera House Tickets', '112'));
    after(27.4, pay('Velvet Table', '76.50'));
    events.at(now - 40 * minute, pay('Silver Fern Spa', '128'));
    after(4, () => moveDelivery(world, vip, 'SUBMIT'));
    after(13, () => moveDelivery(world, vip, 'RECEIVE'));
  });

  const ask = (type: Card['type'], merchant: string, amount: string, decision?: 'PASS' | 'REJECT') => {
    const card = cardOf(type);
    if (!card) return;
    const purchase = { merchant, amount: money(amount), currency: 'EUR' };
    const id = askForApproval(world, core, card, purchase, (isApproved) => {
      if (isApproved) shops.buy(card, purchase);
    });
    if (decision) events.at(events.now() + minute, () => decide(findApproval(world, [card], id), decision));
  };
  after(12.4, () => ask('NORMAL', 'Lantern Tickets', '36', 'PASS'));
  after(18.7, () => ask('NORMAL', 'Gift Cards 24', '250', 'REJECT'));
  after(22.1, () => ask('NORMAL', 'Night Owl Games', '59.99'));
  after(23.2, () => ask('MASTER', 'Atlas Outdoor Equipment', '72', 'PASS'));
  events.at(now - minute, () => ask('NORMAL', 'Lantern Tickets', '18'));

  for (const [days, kind, title, amount, length, end] of trips)
    after(days, () =>
      bookTrip(world, core, { cards, cardMoney }, userId, {
        kind,
        title,
        amount: money(amount),
        length: length * day,
        isCancelled: end === 'cancelled',
      }),
    );

  // Some invited users have ordered a card, and two of them have received it.
  after(26, () => {
    for (const [i, guest] of invitedBy(world, userId).slice(-5).entries()) {
      const card = cards.add({ type: 'NORMAL', ownerId: guest.userId, holder: 'A GUEST', phone: '' });
      if (i > 1) continue;
      moveDelivery(world, card, 'SUBMIT');
      moveDelivery(world, card, 'RECEIVE');
    }
  });

  after(29, () => {
    const card = cardOf('NORMAL');
    const payment =
      card && shops.paymentsOf([card]).find(({ kind, state }) => kind === 'payment' && state === 'settled');
    if (!payment) return;
    const file_key = keepFile(world, userId, drawReceipt());
    payment.vouchers = { remark: 'Paid for the whole team', files: [{ file_key, file_name: 'receipt.png' }] };
  });
};
