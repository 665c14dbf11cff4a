/*
 * Shows the inputs of an order form in a narrow column, followed by single examples of leverage,
 * choice and footer components. `Price` and `Amount` keep their own text, so typing there does not
 * render the whole page again. The state in `OrderForms` is for values that an example changes,
 * and some of it is shared between two components to show that they follow the same value. Numbers
 * being edited are held as strings and converted just where a calculation needs them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  DropDownSelector,
  OPTION_DETAIL_KEY,
  SimpleDropDownSelector,
} from '@/component/choice/DropDownSelector';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { LeverageSelectInput } from '@/component/form/number/LeverageSelectInput';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { ClearInput } from '@/component/spare/ClearInput';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { TagView } from '@/component/text/TagView';
import { VText } from '@/component/text/VText';
import { Example, Examples } from '../GalleryPage';

/**
 * The entries cover the plain, new and disabled looks of an option. `Amount` starts with 'USDT',
 * so that value has to stay in the list.
 */
const units = [
  { value: 'USDT', label: 'USDT' },
  { value: 'BTC', label: 'BTC' },
  { value: 'cost', label: 'Margin', isNew: true },
  { value: 'lots', label: 'Lots', disabled: true },
];
/**
 * Built once, when the module loads. '5' becomes `{ value: '5', label: '5x', selected: false }`,
 * while '10' gets `selected: true`. Values are strings because a chosen one goes straight into the
 * `leverage` state.
 */
const leverages = [
  ...['5', '10', '20'].map((value) => ({ value, label: `${value}x`, selected: value === '10' })),
  // Has an arrow: on pages, it opens a sheet with further choices.
  { value: OPTION_DETAIL_KEY, label: 'Custom' },
];

const Price = () => {
  // A string with one decimal place, in line with `precision={1}` on the input.
  const [price, setPrice] = useState('61250.5');
  return <TradeInputV2 label="Price" suffix="USDT" precision={1} value={price} onTextChanged={setPrice} />;
};

const Amount = () => {
  // Empty means that nothing has been entered. The empty string is falsy, so `estimate` is then
  // empty too, rather than a converted zero. An amount of '6125.05' is divided by 61,250.5 and
  // shown as "≈ 0.10000 BTC".
  const [amount, setAmount] = useState('');
  const [unit, setUnit] = useState('USDT');
  // Switching the unit also clears the amount, since the same digits would stand for a different
  // quantity in the new unit. React batches both updates into one render, so the old number does
  // not appear beside the new unit.
  const chooseUnit = (next: string) => {
    setUnit(next);
    setAmount('');
  };
  return (
    <TradeInputV2
      label="Amount"
      precision={4}
      maxValue={10_000}
      value={amount}
      onTextChanged={setAmount}
      estimate={amount && `≈ ${(Number(amount) / 61_250.5).toFixed(5)} BTC`}
      suffix={<SimpleDropDownSelector label="Unit" options={units} value={unit} onSelect={chooseUnit} />}
    />
  );
};

export default function OrderForms() {
  // Holds the place of the tab in `items`: 0 is Buy and 1 is Sell.
  const [side, setSide] = useState(0);
  // A fraction of the balance, so 0.25 is a quarter. Both pickers read and set it, and moving one
  // moves the other.
  const [share, setShare] = useState(0.25);
  // Shared by the first leverage input and the drop-down. The drop-down's handler leaves out
  // `OPTION_DETAIL_KEY`: choosing '20' gives "Cross 20x", whereas choosing 'Custom' leaves the
  // text as it was. Without that check, the key itself would be stored and shown as a leverage.
  const [leverage, setLeverage] = useState('10');
  const [distance, setDistance] = useState('5');
  return (
    <Examples>
      <Example name="TradeInputV2, SliderTopBar and FractionPicker: a form beside an order book">
        <View style={{ width: 208, gap: 12 }}>
          <SliderTopBar items={[{ title: 'Buy' }, { title: 'Sell' }]} index={side} onSelected={setSide} />
          <Price />
          <Amount />
          <FractionPicker label="Available balance" share={share} onChange={setShare} />
          <FractionPicker label="Available balance" kind="tradeButton" share={share} onChange={setShare} />
        </View>
      </Example>
      <Example name="TradeInputV2, wrong and empty">
        <TradeInputV2 label="Trigger price" suffix="USDT" value="1" isError onTextChanged={() => {}} />
        <TradeInputV2 label="Take-profit price, for a long name" value="" onTextChanged={() => {}} />
      </Example>
      <Example name="LeverageSelectInput">
        <LeverageSelectInput label="Leverage" value={leverage} max={50} onTextChanged={setLeverage} />
        <LeverageSelectInput
          label="Leverage"
          value="20"
          error="Your positions need a lower leverage"
          onTextChanged={() => {}}
        />
      </Example>
      <Example name="DropDownSelector">
        <View style={{ alignItems: 'flex-start' }}>
          <DropDownSelector
            label="Leverage"
            options={leverages}
            onSelect={({ value }) => value !== OPTION_DETAIL_KEY && setLeverage(value)}
          >
            <VText>Cross {leverage}x</VText>
          </DropDownSelector>
        </View>
      </Example>
      <Example name="ClearInput, up to 10">
        <ClearInput label="Distance (%)" maxValue={10} value={distance} onTextChanged={setDistance} />
      </Example>
      <Example name="TagView">
        <View style={{ flexDirection: 'row', gap: 8 }}>
          <TagView>Perp</TagView>
          <TagView isStrong>New</TagView>
        </View>
      </Example>
      <Example name="SheetFooter">
        <SheetFooter actions={[{ text: 'Cancel' }, { text: 'Buy 0.5 BTC' }]} />
      </Example>
    </Examples>
  );
}
