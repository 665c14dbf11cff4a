import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { Field } from './fields';
import { fieldsOf, strategies } from './strategies';

interface Parameter {
  field: Field;
  /** As in the form: "5" is 5%. Undefined if not set. */
  value?: string;
  /** New value from the next round: empty if the limit will be removed, undefined without a pending change. */
  next?: string;
}

/** Parameters by which a bot selects products, with pending changes. */
export const parametersOf = (bot: DualAutoBotOrder): Parameter[] => {
  const { sub_order_type: kind, origin_dual_type = 'DUAL_CURRENCY', hm_order_conf, prepare_conf } = bot;
  const { inputsOf } = strategies[kind];
  // `prepared` lacks parameters without a pending change, and has an empty string for removed limits.
  const [current, prepared] = [inputsOf(hm_order_conf ?? {}), inputsOf(prepare_conf ?? {})];
  return fieldsOf(kind, origin_dual_type).map((field) => {
    const [value, nextValue] = [current[field.name] || undefined, prepared[field.name]];
    return { field, value, next: nextValue === (value ?? '') ? undefined : nextValue };
  });
};
