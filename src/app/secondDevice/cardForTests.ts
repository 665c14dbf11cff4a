import { firstValueFrom, map } from 'rxjs';
import { onTestFinished, vi } from 'vitest';
import { EquityType } from '@/card/benefitTerms';
import type { CardChoices } from '@/card/cardChoices';
import { changeCard } from '@/card/changeCard';
import { voucherOf } from '@/card/changes';
import { withDefaults } from '@/card/money/autoTransfer';
import { limitsOf } from '@/card/moneyChanges';
import { payCardApi } from '@/card/requests';
import type { AutoTransfer, CardType, Delivery } from '@/card/terms';
import { type AreaTrials, type Sandbox, type StartTrial, submit } from './trialsForTests';

// Trials for changes of the exchange's payment cards. In each, a user opens a form on one device, another device changes the same
// record, and then the user confirms the form. Nothing may be sent, as the form shows an old value. So the user opens it again, and
// confirms the same choice. A `StartTrial` function returns the parts of the trial:
// - `open` opens the form with the stored values, and fills it in. It returns the function of its button.
// - `outdatedBy` contains the changes by the other device. `submit` opens its form and confirms it at once.
// - `read` returns the stored values. In the end, they must be as `expected`, which receives those from right `before` the user's
//   confirmation.

const silent = { onOutcome: () => {} };
const applicant = {
  cardholder_first_name: 'Ada',
  cardholder_surname: 'Byron',
  contact_number: '+353850000001',
  email: 'ada@example.com',
  birth_date: '1990/01/31',
  region: 'IE',
  city: 'Cork',
  street: 'Main Street',
  house_number: '1',
  post_code: 'T12',
};

/** Orders a card, and cancels it after the test. */
const orderCard = async (card_type: CardType, { simulate }: Sandbox) => {
  // Turns verification off, and confirms the user's identity.
  await simulate('verification', { steps: [] });
  await simulate('wallet/state', { kyc_level: 2 });
  const ordered = await changeCard('order', { card_type, applicant }, silent);
  if (ordered.status !== 'accepted') throw new Error('There is no card', { cause: ordered });
  const { card_id, issuer } = ordered.reply;
  onTestFinished(async () => void (await simulate('card/status', { card_id, status: 'CANCELLED' })));
  return { card_id, issuer };
};

const limits: StartTrial = async (sandbox) => {
  const card = await orderCard('NORMAL', sandbox);
  const read = () => firstValueFrom(payCardApi.getSpendingLimits(card).queryFn().pipe(map(limitsOf)));
  const change = async (chosen: Partial<CardChoices['setLimits']['displayed']>) => {
    const displayed = await read();
    return () => changeCard('setLimits', { card, ...displayed, ...chosen, displayed }, silent);
  };
  return {
    open: () => change({ DAY: 300 }),
    read,
    expected: (before) => ({ ...before, DAY: 300 }),
    outdatedBy: {
      'the same limit': () => submit(change({ DAY: 200 })),
      'another limit': () => submit(change({ MONTH: 700 })),
    },
  };
};

const autoTransfer: StartTrial = async (sandbox) => {
  const card = await orderCard('NORMAL', sandbox);
  const read = () => firstValueFrom(payCardApi.getAutoUpsert(card).queryFn().pipe(map(withDefaults)));
  const change = async (chosen: Partial<AutoTransfer>) => {
    const displayed = await read();
    return () =>
      changeCard('setAutoTransfer', { card, ...displayed, enabled: true, ...chosen, displayed }, silent);
  };
  // Turns the automatic transfer on.
  await submit(change({}));
  return {
    open: () => change({ transfer_amount: '500' }),
    read,
    expected: (before) => ({ ...before, transfer_amount: '500' }),
    outdatedBy: {
      'the amount': () => submit(change({ transfer_amount: '400' })),
      'the lowest balance': () => submit(change({ trigger_amount: '150' })),
    },
  };
};

/**
 * "setAddress" edits the address for a physical card, "changeDelivery" has the card sent there. Both must be stopped if the other
 * device has changed the address.
 */
const delivery =
  (kind: 'setAddress' | 'changeDelivery'): StartTrial =>
  async (sandbox) => {
    const card = await orderCard('NORMAL', sandbox);
    const read = async (): Promise<Delivery> => {
      const [found] = await firstValueFrom(payCardApi.getPhysicalCardList(card.card_id).queryFn());
      if (!found) throw new Error('There is no delivery');
      return found;
    };
    const edit = async (part: Partial<Delivery>) => {
      const displayed = await read();
      const { card_id: _, logistics_status: __, ...address } = { ...displayed, ...part };
      return () => changeCard('setAddress', { card, address, displayed }, silent);
    };
    const send = async () => {
      const displayed = await read();
      return () => changeCard('changeDelivery', { card, action: 'SUBMIT', displayed }, silent);
    };
    return {
      open: () => (kind === 'setAddress' ? edit({ city: 'Galway' }) : send()),
      read,
      expected: (before) => ({
        ...before,
        ...(kind === 'setAddress' ? { city: 'Galway' } : { logistics_status: 'WAIT_RECEIVE' }),
      }),
      outdatedBy: {
        'the address': () => submit(edit({ city: 'Dublin' })),
        'the phone number': () => submit(edit({ contact_number: '+353857654321' })),
      },
    };
  };

/** Pays for a benefit with points, such as access to airport lounges. The price may not have changed since the user saw it. */
const redeem: StartTrial = async (sandbox) => {
  // Only VIP cards have points, with which benefits are paid.
  await orderCard('VIP', sandbox);
  let need_points = 50;
  const { key, queryFn } = payCardApi.getEquityList();
  // The sandbox can't change the price, so the test replaces it in the responses.
  const askAtPrice = () =>
    queryFn().pipe(map((equities) => equities.map((equity) => ({ ...equity, need_points }))));
  vi.spyOn(payCardApi, 'getEquityList').mockReturnValue({ key, queryFn: askAtPrice });
  /** `count`: how often the user has redeemed the benefit. */
  const read = async () => {
    const [equity] = await firstValueFrom(askAtPrice());
    return { need_points, count: equity?.cur_exchange_times ?? 0 };
  };
  return {
    open: async () => {
      const displayed = await read();
      return () => changeCard('redeem', { equity_id: EquityType.PRIORITY_PASS, displayed }, silent);
    },
    read,
    expected: (before) => ({ ...before, count: (before as { count: number }).count + 1 }),
    outdatedBy: { 'the price': async () => (need_points = 100) },
  };
};

/** Edits a "voucher": the user's receipts for a payment, and a note on them. */
const voucher: StartTrial = async () => {
  const cards = await firstValueFrom(payCardApi.getCards('VISA').queryFn());
  // The oldest one has payments.
  const card = cards.findLast(({ card_type }) => card_type === 'NORMAL');
  if (!card) throw new Error('There is no card');
  const { rows } = await firstValueFrom(
    payCardApi.getPayments(card, { kind: 'PAYMENT', status: 'SUCCESS' }).queryFn(),
  );
  const [payment] = rows;
  if (!payment) throw new Error('There is no payment');
  const read = () =>
    firstValueFrom(payCardApi.getPayment(payment.issuer, payment.id).queryFn().pipe(map(voucherOf)));
  const write = async (remark: string) => {
    const displayed = await read();
    return () => changeCard('setVoucher', { payment, ...displayed, remark, displayed }, silent);
  };
  await submit(write('First'));
  return {
    open: () => write('Lunch'),
    read,
    expected: (before) => ({ ...before, remark: 'Lunch' }),
    outdatedBy: { 'the note': () => submit(write('Dinner')) },
  };
};

/** `undefined`: the change relies on no displayed values. */
export const cardTrials: AreaTrials<'card'> = {
  'card.changeDelivery': delivery('changeDelivery'),
  'card.decide': undefined,
  'card.moveIn': undefined,
  'card.moveOut': undefined,
  'card.order': undefined,
  'card.redeem': redeem,
  'card.setAddress': delivery('setAddress'),
  'card.setAutoTransfer': autoTransfer,
  'card.setLimits': limits,
  'card.setStatus': undefined,
  'card.setVerifyMethod': undefined,
  'card.setVoucher': voucher,
};
