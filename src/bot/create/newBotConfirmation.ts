import { rejectUnknownValues } from '@/bot/rejectUnknownValues';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import type { Check } from '@/change/checks';
import { matchesConfirmation } from './checks/matchesConfirmation';
import type { OrderRequest } from './createOrder';
import type { NewBot } from './NewBot';
import { pairOfRequest } from './reportCreation';
import type { Summary } from './summary';

/** What the user confirms before a bot starts. All parts are based on the same prices. */
export interface Confirmation<Form> {
  form: Form;
  request: OrderRequest;
  /** Contents of the confirmation sheet. Undefined for bots without one. */
  summary?: Summary;
}

export const withMarketValues = <FormValues extends object, MarketValues extends object>(
  form: FormValues,
  { now }: NewBot<FormValues, MarketValues>,
): FormValues & MarketValues => ({ ...form, ...(now?.() as MarketValues) });

/** Builds the request and its summary at the current prices. `commonFields`: those that the form doesn't contain. */
export const createConfirmation = <FormValues extends object, MarketValues extends object>(
  selectedForm: FormValues,
  bot: NewBot<FormValues, MarketValues>,
  commonFields: Pick<OrderRequest, 'source' | 'copyType' | 'copyFrom'>,
): Confirmation<FormValues & MarketValues> => {
  const form = withMarketValues(selectedForm, bot);
  const request: OrderRequest = { ...commonFields, ...bot.build(form) };
  rejectUnknownValues(request);
  return { form, request, summary: bot.summary?.(request, form) };
};

/** Checks of the new bot, in this order. `createLatest` creates the confirmation again, at the latest prices. */
export const checksOf = <FormValues extends object, MarketValues extends object>(
  { checks = [] }: NewBot<FormValues, MarketValues>,
  confirmation: Confirmation<FormValues & MarketValues>,
  createLatest: () => Confirmation<FormValues & MarketValues>,
): Check[] => {
  const { request, summary } = confirmation;
  const pair = pairOfRequest(request);
  // The confirmation sheet shows the start price. Without a sheet, the user has seen the one in the form.
  const hasSeenPrice = summary ? summary.startPrice !== undefined : true;
  return [
    ...(hasSeenPrice && pair ? [() => verifyLivePrices([pair])] : []),
    () => matchesConfirmation(createLatest(), confirmation),
    ...checks.map((customCheck) => () => {
      const latest = createLatest();
      return customCheck(latest.request, latest.form);
    }),
  ];
};
