/*
 * Lays out the sheet in which one price of a spot grid is typed. It keeps no state of its own: the
 * caller owns the text, gets each edit through `onPriceTyped`, checks it and hands back
 * `errorText` and the buttons. The sheet itself adds the current price and the grid's range below
 * the caller's rows.
 */
import { type ReactNode, useRef } from 'react';
import type { TextInput } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useEffectOnce } from '@/component/hooks/timing';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';

interface Props {
  order: ExchangeOrder;
  grid: GridOrder;
  title: string;
  /** Text of the input field. */
  price: string;
  /**
   * The caller has to store the text and pass it back as `price`, as the field shows that value.
   */
  onPriceTyped: (price: string) => void;
  /** Shown below the price. */
  errorText?: string;
  /** Further fields below the price. */
  children?: ReactNode;
  /** Rows above the current price. */
  rows?: readonly LabelledValue[];
  note?: string;
  /**
   * `errorText` marks the field but blocks no button, so the caller disables these itself.
   * `SpotStop` relies on this: its warning is shown while the save button still works and asks for
   * confirmation.
   */
  actions: readonly ButtonAction[];
  onClose: () => void;
}

/** Layout of the sheets that change one price of a spot grid: its trigger price, take-profit or stop-loss. */
export const SpotPriceSheet = (props: Props) => {
  const { order, grid, title, price, onPriceTyped, errorText, children, rows = [], note } = props;
  const st = useStr();
  const num = useNum();
  // Gives the input field and the rows below it the same symbol data.
  const symbol = useSymbolWithDefault(order.symbol);
  const priceField = useRef<TextInput>(null);
  // Runs after mounting, as the ref is still null during the first render.
  useEffectOnce(() => priceField.current?.focus());
  return (
    <SheetFrame title={title} onClose={props.onClose} actions={props.actions}>
      <VerticalStack>
        <TradeInputV2
          ref={priceField}
          label={st('word_price')}
          value={price}
          onTextChanged={onPriceTyped}
          precision={symbol.precision}
          suffix={symbol.quoteDisplay}
          isError={errorText !== undefined}
        />
        <Notes notes={[errorText !== undefined && { text: errorText, isWarning: true }]} />
        {children}
        <ParamsList
          data={[
            ...rows,
            currentPriceRow(order, symbol),
            {
              title: st('bot_grid_confirm_range'),
              value: botRangeText(order, num, symbol, grid.low, grid.high),
            },
          ]}
        />
        <Notes notes={[note !== undefined && { text: note }]} />
      </VerticalStack>
    </SheetFrame>
  );
};
