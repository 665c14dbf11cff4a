/*
 * Puts a row of pills above a list of pairs and lets the chosen pill decide which side the list
 * shows. The choice is state of this component: it goes to TickerPageView as switchSide and to the
 * parent through onChange. The remaining props pass through to the list.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SwitchableType } from './MarketType';
import { TickerPageView, type TickerPageViewProps } from './TickerPageView';

interface Choice {
  value: SwitchableType;
  i18nKey: PlainMessageId;
}

interface Props extends Omit<TickerPageViewProps, 'switchSide'> {
  initSwitchSide?: SwitchableType;
  choices?: readonly Choice[];
  onChange?: (side: SwitchableType) => void;
}

const defaultChoices: readonly Choice[] = [
  { value: SwitchableType.SPOT, i18nKey: 'market_type_spot' },
  { value: SwitchableType.FUTURES, i18nKey: 'market_type_future' },
];

/** List of pairs with a switch between spot and futures. */
export const SwitchableTickerPage = (props: Props) => {
  // The futures side is the default at the start, although the spot pill comes first in the
  // default row.
  const { initSwitchSide = SwitchableType.FUTURES, choices = defaultChoices, onChange, ...list } = props;
  const st = useStr();
  // The initializer runs on mount only, so a later change of initSwitchSide does not move the
  // pills. A side that is not among the choices falls back to the first one.
  const [chosen, setChosen] = useState(
    () => choices.find(({ value }) => value === initSwitchSide) ?? choices[0],
  );
  const choose = (i18nKey: string) => {
    // The pills hand back the text key, so two choices must not share one: the first match would
    // win.
    const choice = choices.find((one) => one.i18nKey === i18nKey);
    setChosen(choice);
    if (choice) onChange?.(choice.value);
  };
  return (
    <View style={{ flex: 1 }}>
      <ChoicePills
        choices={choices.map(({ i18nKey }) => ({ key: i18nKey, title: st(i18nKey) }))}
        chosen={chosen?.i18nKey}
        onChoose={choose}
      />
      <TickerPageView {...list} switchSide={chosen?.value} />
    </View>
  );
};
