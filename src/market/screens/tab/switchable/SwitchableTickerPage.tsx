/*
 * Keeps the selected side in state and passes it to `TickerPageView` as `switchSide`, which
 * affects the list shown there. The tabs know a side only by its id, so `selectSide` looks the
 * choice up again before it stores it and tells the parent.
 */
import { useState } from 'react';
import type { PlainMessageId } from '@/base/texts/translate';
import { DynamicSwitchableTickerPage as ListTabs } from '@/market/screens/list/DynamicSwitchableTickerPage';
import { SwitchableType } from './MarketType';
import { TickerPageView, type TickerPageViewProps } from './TickerPageView';

interface Choice {
  value: SwitchableType;
  i18nKey: PlainMessageId;
}

interface Props extends Omit<TickerPageViewProps, 'switchSide'> {
  initSwitchSide?: SwitchableType;
  choices?: readonly Choice[];
  /**
   * Not called for the side that is selected at first.
   */
  onChange?: (side: SwitchableType) => void;
}

const defaultChoices: readonly Choice[] = [
  { value: SwitchableType.SPOT, i18nKey: 'market_type_spot' },
  { value: SwitchableType.FUTURES, i18nKey: 'market_type_future' },
];

/** List of pairs with a switch between spot and futures. */
export const SwitchableTickerPage = (props: Props) => {
  const { initSwitchSide = SwitchableType.FUTURES, choices = defaultChoices, onChange, ...list } = props;
  // The initial side is read on the first render only; a later `initSwitchSide` changes nothing.
  // If `choices` lacks that side, the first choice is taken.
  const [chosen, setChosen] = useState(
    () => choices.find(({ value }) => value === initSwitchSide) ?? choices[0],
  );
  const selectSide = (side: string) => {
    const choice = choices.find(({ value }) => value === side);
    setChosen(choice);
    if (choice) onChange?.(choice.value);
  };
  return (
    <ListTabs
      lists={choices.map(({ value, i18nKey }) => ({ id: value, title: i18nKey }))}
      chosen={chosen?.value}
      onChoose={selectSide}
    >
      <TickerPageView {...list} switchSide={chosen?.value} />
    </ListTabs>
  );
};
