// Creates the simulated card payments of the demo account.

import { friendId } from '../account/accounts';
import { utcDayStart } from '../core/clock';
import { day, minute } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { money } from '../exchange/money';
import { type Card, cardCoin, type Cards, type NewCard } from './cards/cards';
import type { CardMoney } from './money/cardMoney';
import type { Payment } from './shops/payments';
import type { Shops } from './shops/shops';

const address = {
  region: 'IE',
  city: 'Dublin',
  street: 'Harbour Road',
  house_number: '12',
  post_code: 'D01 F5P2',
};

/** `day`: days since the midnight before the history starts. 3.5 is noon. */
type CardPurchase = [day: number, merchant: string, amount: string, currency: string];
const visaPurchases: CardPurchase[] = [
  [3.3, 'Harbour Grocers', '42.80', 'EUR'],
  [4.6, 'Green Line Metro', '3.20', 'EUR'],
  [6.4, 'Cinder & Oak Coffee Roasters', '11.45', 'EUR'],
  [8.5, 'Page Turner Books', '27.99', 'USD'],
  [11.7, 'Harbour Grocers', '61.15', 'EUR'],
  [13.2, 'Northern Lights Cinema', '24.00', 'EUR'],
  [16.8, 'Kobo Ramen Shinjuku', '2480', 'JPY'],
  [19.4, 'Skyway Airlines', '218.60', 'GBP'],
  [22.5, 'Harbour Grocers', '38.05', 'EUR'],
  [25.3, 'Bright Pharmacy', '16.70', 'EUR'],
  [27.9, 'Cinder & Oak Coffee Roasters', '8.90', 'EUR'],
];
const masterPurchases: CardPurchase[] = [
  [9.3, 'Streamhouse', '12.99', 'USD'],
  [15.6, 'Atlas Outdoor Equipment', '149.00', 'USD'],
  [21.5, 'Blue Door Hotel', '186.00', 'EUR'],
];

/**
 * Plays the card history of the demo account. One card is shared with its friend account. `now` is the end of this history, when
 * the sandbox starts.
 */
export const playDemoCards = (
  { events, ledger, tellBalance }: ExchangeCore,
  { cards, cardMoney, shops }: { cards: Cards; cardMoney: CardMoney; shops: Shops },
  userId: string,
  now: number,
) => {
  const start = events.now();
  // Also counts from the start of the history if called within another callback.
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);
  const ownerDetails = { ownerId: userId, holder: 'DEMO USER', phone: '+353850000001', address: address };

  const createFundedCard = (details: Omit<NewCard, keyof typeof ownerDetails>, amount: string) => {
    const card = cards.add({ ...ownerDetails, ...details });
    // Deposits the money first, so that the user's free balance doesn't change. The type "purchase" means money from outside.
    ledger.move(houseAccount, `${userId}/spot`, cardCoin, money(amount), 'purchase', card.id);
    // Source "0" is the spot account.
    cardMoney.transferIn(card, '0', { amount: money(amount) });
    tellBalance(userId);
    return card;
  };
  const pay = (card: Card, merchant: string, amount: string, currency: string) =>
    shops.buy(card, { merchant, amount: money(amount), currency });
  const purchase = (
    card: Card,
    [days, merchant, amount, currency]: CardPurchase,
    onNextDay?: (payment: Payment) => void,
  ) =>
    // Counted from midnight, so that purchases happen at plausible times of day.
    events.at(utcDayStart(start) + days * day, () => {
      const payment = pay(card, merchant, amount, currency);
      if (onNextDay) events.at(events.now() + day, () => onNextDay(payment));
    });

  afterDays(2, () => {
    // `NORMAL` cards are Visa cards.
    const visa = createFundedCard({ type: 'NORMAL', points: 1200 }, '900');
    for (const entry of visaPurchases) purchase(visa, entry);
    purchase(visa, [10.2, 'Linen & Loom', '89.00', 'EUR'], (payment) => shops.refund(payment, money('35')));
    // Unlike a refund, a reversal also returns the currency fee.
    purchase(visa, [14.5, 'Twice Charged Records', '19.50', 'GBP'], (payment) => shops.reverse(payment));
    afterDays(18.1, () => {
      const payment = pay(visa, 'Roadside Fuel', '120.00', 'EUR');
      events.at(events.now() + 20 * minute, () => shops.settle(payment, money('54.30')));
    });
    afterDays(20.3, () => {
      const payment = pay(visa, 'City Bikes deposit', '50.00', 'EUR');
      events.at(events.now() + 10 * minute, () => shops.release(payment));
    });
    // Rejected, because it is above the limit for a single payment.
    purchase(visa, [23.4, 'Grand Piano House', '4800.00', 'EUR']);
    events.at(now - 25 * minute, () => pay(visa, 'Harbour Grocers', '31.40', 'EUR'));
  });
  afterDays(5, () => {
    const family = createFundedCard({ type: 'FAMILY', sharedWith: friendId, tips: 'Groceries' }, '150');
    purchase(family, [12.6, 'Little Bakery', '7.60', 'EUR']);
    purchase(family, [24.7, 'Harbour Grocers', '33.20', 'EUR']);
  });
  afterDays(7, () => {
    const master = createFundedCard({ type: 'MASTER' }, '600');
    for (const entry of masterPurchases) purchase(master, entry);
    purchase(master, [17.4, 'Atlas Outdoor Equipment', '64.00', 'USD'], (payment) =>
      shops.refund(payment, money('64')),
    );
    afterDays(26, () => shops.bill(master, 'credit', 'Welcome bonus', money(5)));
  });
};
