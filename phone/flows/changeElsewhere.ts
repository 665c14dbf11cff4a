import { demoUserId } from '../../sandbox/core/demoAccount';
import { isRunning } from '../../sandbox/exchange/bots/bot';
import type { Faults } from '../faults';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { complete } from './complete';
import type { forms } from './forms';
import type { Flow } from './submit';

/** Start of the message about a record that another device has changed. */
const message = 'Something changed while you were looking';

/** Sets the take-profit of all one-click positions to a return on the margin, as a fraction. */
const setTakeProfit = (rate: number) => (phone: Phone) => {
  const { holdings } = phone.sandbox.exchange();
  const tp_sl_params = { profit: { mode: 'simple_rate', details: [{ value: String(rate) }] } };
  for (const holding of holdings.of(demoUserId))
    if (holding.kind.type === 'futures_lite' && isRunning(holding))
      holdings.act(demoUserId, holding.id, 'tpsl', { tp_sl_params });
};

/** What another device changes while a form is open, by the kind of change that the form ends with. */
const changes: Partial<Record<keyof typeof forms, (phone: Phone) => void>> = {
  'futures.raiseOneClick': setTakeProfit(4),
  'futures.marginOneClick': setTakeProfit(5),
  'futures.reverseOneClick': setTakeProfit(6),
};
const changeOf = new Map<string, (phone: Phone) => void>(Object.entries(changes));

/**
 * Fills in a form, changes a setting of its record on another device, and confirms: the app has to
 * reject the change with this message. Only for the forms in `changes`.
 */
export const changeElsewhere = async (
  phone: Phone,
  { steps, change }: Flow,
  { add }: Pick<Faults, 'add'>,
) => {
  const changeRecord = changeOf.get(change);
  if (!changeRecord) return;
  await goToStart(phone, ['']);
  for (const step of steps) await runStep(phone, step);
  await phone.settle();
  changeRecord(phone);
  await phone.settle();
  // Without values, a form that opens again isn't filled in again.
  const [result = 'accepted'] = await complete(phone, { steps: [], change }, []);
  if (!result.startsWith(`${change} rejected`) || !result.includes(message))
    add({ page: `${steps.join(' > ')} > changed on another device`, text: result });
};
