// Creates the simulated approvals, trips and vouchers of the demo account.

import { friendId, friendPhone } from '../account/accounts';
import type { World } from '../core/service';
import { day, minute } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { money } from '../exchange/money';
import { invitedBy } from '../rewards/referrals/invitations';
import { askForApproval, decide, findApproval } from './approvals/approvals';
import { bookTrip, type TripKind } from './benefits/trips';
import { type Card, cardCoin, type Cards } from './cards/cards';
import { drawReceipt } from './files/drawReceipt';
import { storeFile } from './files/sensitiveFiles';
import type { CardMoney } from './money/cardMoney';
import { updateDeliveryState } from './physical/deliveries';
import type { Shops } from './shops/shops';

/** `day`: days since the start of the history. `price` is in USDT. `length`: days until the trip ends or is cancelled. */
type DemoTrip = [
  day: number,
  kind: TripKind,
  title: string,
  price: string,
  length: number,
  outcome?: 'cancelled',
];
const trips: DemoTrip[] = [
  [8, 'HOTEL', 'Three nights in Porto', '310', 3],
  [10, 'INTERNATIONAL_FLIGHT', 'Dublin to Lisbon and back', '264.50', 9],
  [21, 'HOTEL', 'A night in Galway', '118', 2],
  [24, 'HOTEL', 'Two nights in Bergen', '205', 1, 'cancelled'],
  [27, 'FLIGHT_HOTEL_PACKAGE', 'A week on Madeira', '940', 12],
];

/**
 * Plays the demo account's approvals, trips and vouchers. Its friend account owns a delivered VIP card. `now` is the end of this
 * history, when the sandbox starts.
 */
export const playDemoCardUse = (
  world: World,
  core: ExchangeCore,
  { cards, cardMoney, shops }: { cards: Cards; cardMoney: CardMoney; shops: Shops },
  userId: string,
  now: number,
) => {
  const { events, ledger } = core;
  const start = events.now();
  /** `days` always count from the start of the history, also for calls within another day. */
  const onDay = (days: number, act: () => void) => events.at(start + days * day, act);
  const cardOf = (type: Card['type']) => cards.ownedBy(userId).find((card) => card.type === type);

  onDay(3, () => {
    const vip = cards.add({
      type: 'VIP',
      ownerId: friendId,
      holder: 'FRIEND OF DEMO',
      phone: friendPhone,
      points: 350,
      address: { region: 'IE', city: 'Cork', street: 'Quay', house_number: '4', post_code: 'T12 AB34' },
    });
    ledger.move(houseAccount, `${friendId}/spot`, cardCoin, money('2500'), 'purchase', vip.id);
    // Source "0" is the spot account.
    cardMoney.transferIn(vip, '0', { amount: money('2500') });
    const pay = (merchant: string, amount: string) => () =>
      shops.buy(vip, { merchant, amount: money(amount), currency: 'EUR' });
    onDay(12.8, pay('Velvet Table', '94'));
    onDay(20.6, pay('Opera House Tickets', '112'));
    onDay(27.4, pay('Velvet Table', '76.50'));
    events.at(now - 40 * minute, pay('Silver Fern Spa', '128'));
    onDay(4, () => updateDeliveryState(world, vip, 'SUBMIT'));
    onDay(13, () => updateDeliveryState(world, vip, 'RECEIVE'));
  });

  const requestApproval = (
    type: Card['type'],
    merchant: string,
    amount: string,
    decision?: 'PASS' | 'REJECT',
  ) => {
    // `playDemoCards` adds the cards on different days. Approvals before that are skipped.
    const card = cardOf(type);
    if (!card) return;
    const purchase = { merchant, amount: money(amount), currency: 'EUR' };
    const id = askForApproval(world, core, card, purchase, (isApproved) => {
      if (isApproved) shops.buy(card, purchase);
    });
    if (decision) events.at(events.now() + minute, () => decide(findApproval(world, [card], id), decision));
  };
  onDay(12.4, () => requestApproval('NORMAL', 'Lantern Tickets', '36', 'PASS'));
  onDay(18.7, () => requestApproval('NORMAL', 'Gift Cards 24', '250', 'REJECT'));
  // Expires without a decision.
  onDay(22.1, () => requestApproval('NORMAL', 'Night Owl Games', '59.99'));
  onDay(23.2, () => requestApproval('MASTER', 'Atlas Outdoor Equipment', '72', 'PASS'));
  // Still pending when the sandbox starts.
  events.at(now - minute, () => requestApproval('NORMAL', 'Lantern Tickets', '18'));

  for (const [days, kind, title, amount, length, outcome] of trips)
    onDay(days, () =>
      bookTrip(world, core, { cards, cardMoney }, userId, {
        kind,
        title,
        amount: money(amount),
        length: length * day,
        isCancelled: outcome === 'cancelled',
      }),
    );

  // Some invited users have ordered a card, and two of them have received it.
  onDay(26, () => {
    for (const [i, invitedUser] of invitedBy(world, userId).slice(-5).entries()) {
      const card = cards.add({ type: 'NORMAL', ownerId: invitedUser.userId, holder: 'A GUEST', phone: '' });
      if (i > 1) continue;
      updateDeliveryState(world, card, 'SUBMIT');
      updateDeliveryState(world, card, 'RECEIVE');
    }
  });

  onDay(29, () => {
    const card = cardOf('NORMAL');
    const payment =
      card && shops.paymentsOf([card]).find(({ kind, state }) => kind === 'payment' && state === 'settled');
    if (!payment) return;
    const file_key = storeFile(world, userId, drawReceipt());
    payment.vouchers = { remark: 'Paid for the whole team', files: [{ file_key, file_name: 'receipt.png' }] };
  });
};
