import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { stringEnum } from '@/network/stringEnum';

/** Filters a list by filled or cancelled orders. */
export const FilterOrderState = stringEnum('ALL', 'CLOSED', 'CANCELED');
export type FilterOrderState = keyof typeof FilterOrderState;

/** `hasTraded`: the order was at least partly filled, or triggered. */
export const isInState = (hasTraded: boolean, state: FilterOrderState): boolean =>
  state === 'ALL' || hasTraded === (state === 'CLOSED');

const titles = { ALL: 'trade_all', CLOSED: 'trading_state_filled', CANCELED: 'order_state_cancel' } as const;

interface Props {
  state: FilterOrderState;
  /** Text for CLOSED, "Filled" by default. */
  closed?: PlainMessageId;
  onChange: (state: FilterOrderState) => void;
}

export const FilterState = ({ state, closed = titles.CLOSED, onChange }: Props) => {
  const st = useStr();
  return (
    <SimpleDropDownSelector
      label={st('deposit_order_status_title')}
      options={Object.values(FilterOrderState).map((value) => ({
        value,
        label: st(value === 'CLOSED' ? closed : titles[value]),
      }))}
      value={state}
      onSelect={onChange}
    />
  );
};
