/*
 * Offers two drop-down menus for the form of a trigger: one for the price it watches, one for the
 * order it places. Neither keeps state: a selection goes to `onChangeType`, and the menu shows it
 * once the caller passes it back as `type`.
 */
import { useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import type { FuturesOrderTypeUI } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';

/**
 * `Type` ties the value to the callback, so a caller that handles just 'limit' and 'market' needs
 * no case for other order types.
 */
interface Props<Type> {
  type: Type;
  onChangeType: (type: Type) => void;
}

/** Selects the price that a trigger watches. */
export const PriceTypeDropMenu = ({ type, onChangeType }: Props<TriggerPriceType>) => {
  const st = useStr();
  return (
    <SimpleDropDownSelector
      label={st('exits_watched')}
      options={[
        { value: 'LASTPRICE', label: st('future_sk_last_price') },
        { value: 'MARKPRICE', label: st('future_sl_mark_price') },
      ]}
      value={type}
      onSelect={onChangeType}
    />
  );
};

/** Selects the order that a trigger places. */
export const OrderTypeDropMenu = ({
  type,
  onChangeType,
}: Props<Extract<FuturesOrderTypeUI, 'limit' | 'market'>>) => {
  const st = useStr();
  return (
    <SimpleDropDownSelector
      label={st('futures_form_type')}
      options={[
        { value: 'limit', label: st('limit_order') },
        { value: 'market', label: st('market_order') },
      ]}
      value={type}
      onSelect={onChangeType}
    />
  );
};
