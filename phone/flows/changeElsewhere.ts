import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { money } from '../../sandbox/exchange/money';
import { pairs } from '../../sandbox/market/pairs';
import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { readPage, runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { complete } from './complete';
import type { forms } from './forms';
import type { Flow } from './submit';

// Another device changes a record while a form for it is open. The app has to reject the form's change, and to say why.

/** What the app says: the record is different, or has ended. */
const reasons = /Something changed while you were looking|has changed|ended|cancelled already/;

interface Case {
  /** Steps to the form, which fill it in. By default those of the form in `forms`. */
  steps?: (phone: Phone) => Flow['steps'];
  /** Kind of the change in the app's log, if it has a suffix. By default that of the form. */
  kind?: string;
  changeRecord: (phone: Phone) => unknown;
  cleanUp?: (phone: Phone) => unknown;
}

const holdingsOf = (phone: Phone, type: string) =>
  phone.sandbox
    .exchange()
    .holdings.of(demoUserId)
    .filter((holding) => holding.kind.type === type && isRunning(holding));
const newestOf = (phone: Phone, type: string) => {
  const newest = holdingsOf(phone, type).toSorted((a, b) => Number(b.id) - Number(a.id))[0];
  if (!newest) throw new Error(`No ${type} is running`);
  return newest;
};
const act = (phone: Phone, { id }: Holding, action: string, body: object) =>
  phone.sandbox.exchange().holdings.act(demoUserId, id, action, body);

/** Sets the take-profit of all one-click positions to a return on the margin, as a fraction. */
const setTakeProfit = (rate: number): Case => ({
  changeRecord: (phone) => {
    const tp_sl_params = { profit: { mode: 'simple_rate', details: [{ value: String(rate) }] } };
    for (const position of holdingsOf(phone, 'futures_lite')) act(phone, position, 'tpsl', { tp_sl_params });
  },
});

const range = { top: '90000', bottom: '50000', row: 20, grid_type: 'geometric', trend: 'long' };
const grids = {
  grid_v5: {
    ...range,
    base: 'BTC',
    quote: 'USDT',
    leverage: '1',
    earn_coin: 'USDT',
    quote_total_investment: '500',
  },
  future_grid_v4: { ...range, base: 'BTC.PERP', quote: 'USDT', leverage: '2', quote_investment: '500' },
} as const;

/** A form of a new grid. `action` and `body`: the request of the other device. */
const ofNewGrid = (
  type: keyof typeof grids,
  kind: string,
  [action, body]: [string, object],
  ...steps: Flow['steps']
): Case => ({
  kind,
  steps: (phone) => {
    const { id } = phone.sandbox.exchange().holdings.create(demoUserId, type, grids[type]);
    return [`open:gridProDetail orderId=${id} orderType=${type}`, ...steps];
  },
  changeRecord: (phone) => act(phone, newestOf(phone, type), action, body),
  cleanUp: (phone) => act(phone, newestOf(phone, type), 'cancel', { close_sell_model: 'TO_QUOTE' }),
});

/** By the form before which they run. */
const cases: Partial<Record<keyof typeof forms, readonly Case[]>> = {
  // A bot's own forms aren't in `forms`.
  'bot.group': [
    ofNewGrid(
      'future_grid_v4',
      'bot.change/stop-loss',
      ['trigger_price', { list: [{ type: 'stop-loss', stop_type: 'price', value: '45000' }] }],
      'More, …',
      'Stop-loss',
      'fill:Price (USDT)=50000',
    ),
    ofNewGrid(
      'future_grid_v4',
      'bot.change/adjust',
      ['leverage', { leverage: '3' }],
      'Add money, …',
      'fill:Amount=100',
    ),
    ofNewGrid(
      'grid_v5',
      'bot.change/range',
      ['transfer', { type: 'investment', direction: 'in', amount: '50', coin: 'USDT' }],
      'More, …',
      'Change the price range',
      'fill:Number of grids=12',
    ),
  ],
  'card.setLimits': [
    {
      changeRecord: (phone) => {
        const card = phone.sandbox.exchange().cards.findOwned(demoUserId, '7000101');
        card.limits = { ...card.limits, MONTH: 9000 };
      },
    },
  ],
  'earn.redeem': [
    {
      steps: () => ['open:FMStakingDetailPage productId=103', 'Redeem', 'fill:Amount=0.1'],
      changeRecord: (phone) => {
        const { staking } = phone.sandbox.exchange().earn;
        for (const { txid, product, isRepeated } of staking.stakesOf(demoUserId))
          if (product.id === '103') staking.repeat(demoUserId, txid, !isRepeated);
      },
    },
  ],
  'earn.endLoan': [
    {
      steps: (phone) => {
        const loan = { product_id: 'BTC-30', amount: '0.02', mode: 'steady', auto_repay: false };
        phone.sandbox.exchange().holdings.create(demoUserId, 'structured_lend', loan);
        return ['wait:60000', 'open:StructuredLendOrderPage', 'Pay back early, …'];
      },
      kind: 'earn.endLoan/close',
      changeRecord: (phone) => act(phone, newestOf(phone, 'structured_lend'), 'close', {}),
    },
  ],
  'futures.raiseOneClick': [setTakeProfit(4)],
  'spot.edit': [
    {
      steps: (phone) => {
        const pair = pairs.find(({ symbol }) => symbol === 'BTC/USDT');
        if (!pair) throw new Error('The pair is missing');
        const order = { userId: demoUserId, pair, side: 'buy', type: 'limit' } as const;
        phone.sandbox.exchange().spot.place({ ...order, price: money('40000'), amount: money('0.001') });
        return ['open:main', 'Trade', 'Spot', 'Edit, …#1', 'fill:Price=41000'];
      },
      changeRecord: (phone) => {
        const { spot } = phone.sandbox.exchange();
        const order = spot.all().findLast(({ userId, status }) => userId === demoUserId && status === 'open');
        if (order) spot.cancel(order);
      },
    },
  ],
};
/** Cases that haven't run yet: a form can have several flows. */
const remaining = new Map<string, readonly Case[]>(Object.entries(cases));

/** Runs the cases that belong to a form. */
export const changeElsewhere = async (phone: Phone, flow: Flow, { add }: Pick<Faults, 'add'>) => {
  const ownCases = remaining.get(flow.change) ?? [];
  remaining.delete(flow.change);
  for (const { steps: stepsOf, kind = flow.change, changeRecord, cleanUp } of ownCases) {
    const steps = stepsOf?.(phone) ?? flow.steps;
    const report = (text: string) => add({ page: `${steps.join(' > ')} > changed on another device`, text });
    try {
      await goToStart(phone, ['']);
      for (const step of steps) await runStep(phone, step);
      await phone.settle();
      changeRecord(phone);
      await phone.settle();
      // Without values, a form that opens again isn't filled in again.
      const [result = 'accepted'] = await complete(phone, { steps: [], change: kind }, []);
      if (!result.startsWith(`${kind} rejected`) || !reasons.test(result)) report(result);
      cleanUp?.(phone);
    } catch (error) {
      report(`${String(error)}; the page shows: ${(await readPage(phone)).slice(0, 300)}`);
    }
  }
};
