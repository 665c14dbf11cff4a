import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ChoiceRow } from '../pieces/ChoiceRow';

/** Percentages, of which one is set at most: of all that was invested, or of the open round alone. */
interface StopLoss {
  stopLoss: string;
  unrealizedStopLoss: string;
}

const StopLossSheet = ({ value, onDone }: { value: StopLoss; onDone: (stop: StopLoss) => void }) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const [isOpenOnly, setOpenOnly] = useState(value.unrealizedStopLoss !== '');
  const [percent, setPercent] = useState(value.unrealizedStopLoss || value.stopLoss);
  const none: StopLoss = { stopLoss: '', unrealizedStopLoss: '' };
  const set = () => {
    if (!(Number(percent) > 0)) onDone(none);
    else onDone({ ...none, [isOpenOnly ? 'unrealizedStopLoss' : 'stopLoss']: percent });
  };
  return (
    <SheetFrame
      title={$st('trade_stop_loss')}
      actions={[
        { text: $st('bot_create_stop_none'), onPress: () => onDone(none) },
        { text: $st('trade_enter'), onPress: set },
      ]}
    >
      <View style={style.fields}>
        <SliderTopBar
          items={[{ title: $st('martingale_stop_whole') }, { title: $st('martingale_stop_open') }]}
          index={isOpenOnly ? 1 : 0}
          onSelected={(index) => setOpenOnly(index === 1)}
        />
        <TradeInputV2
          label={$st('martingale_stop_loss')}
          value={percent}
          onTextChanged={setPercent}
          precision={2}
          maxValue={100}
          suffix="%"
        />
        <Text style={style.text}>
          {$st(isOpenOnly ? 'martingale_stop_open_text' : 'martingale_stop_whole_text')}
        </Text>
      </View>
    </SheetFrame>
  );
};

/** Asks at which loss a martingale ends; no answer where the user goes away. */
export const showMartingaleStopLossSheet = (value: StopLoss) =>
  ask<StopLoss>(inSheet([360]), ({ answer }) => (
    <StopLossSheet value={value} onDone={(stop) => answer(stop)()} />
  ));

export const StopLossRow = ({ value, onChange }: { value: StopLoss; onChange: (stop: StopLoss) => void }) => {
  const { $st, $num } = useTranslators();
  const { stopLoss, unrealizedStopLoss } = value;
  const percent = (text: string) => $num(Number(text) / 100, { style: 'percent', precision: 2 });
  return (
    <ChoiceRow
      title={$st('trade_stop_loss')}
      value={
        unrealizedStopLoss
          ? $st('martingale_stop_of_open', { percent: percent(unrealizedStopLoss) })
          : stopLoss && percent(stopLoss)
      }
      onPress={() => showMartingaleStopLossSheet(value).subscribe(onChange)}
    />
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 12 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
