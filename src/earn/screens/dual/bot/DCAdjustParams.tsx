import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { botLockKey } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { adjustDualBot } from '@/earn/dual/bot/changeDualBot';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { areInputsValid } from '@/earn/dual/strategies/checks';
import { strategies } from '@/earn/dual/strategies/strategies';
import { StrategyFields } from '@/earn/screens/dual/create/StrategyFields';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { BotForm } from './BotForm';

interface Props {
  bot: DualAutoBotOrder;
  onDone: () => void;
}

// A dual bot makes one dual investment after another. Each buys or sells a coin at a fixed price if the market has reached that
// price at the end of its term. The user's parameters, such as a minimum rate, determine which investments the bot selects.

const AdjustForm = ({ bot, onDone }: Props) => {
  const { st, priceText } = useDualTexts();
  const style = useStyle(styles);
  // `kind` is the bot's strategy. `side` is the coin of its first investment, on which titles and limits of the fields depend:
  // "DUAL_CURRENCY" invests the quote coin, "DUAL_BASE" the base coin.
  const { sub_order_type: kind, origin_dual_type: side = 'DUAL_CURRENCY' } = bot;
  // `prepare_conf` contains changes that apply from the next round.
  const [initialInputs] = useState(() =>
    strategies[kind].inputsOf({ ...bot.hm_order_conf, ...bot.prepare_conf }),
  );
  const [inputs, setInputs] = useState(initialInputs);
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  const isChanged = strategies[kind].fields.some(
    ({ name }) => (inputs[name] ?? '') !== (initialInputs[name] ?? ''),
  );
  // While the user can enter a price, the form also shows the market price.
  const hasPriceField = strategies[kind].fields.some(({ unit, canChange }) => unit === 'price' && canChange);
  const marketPrice = useDualIndexPrice(bot.base, bot.quote ?? bot.currency, hasPriceField)?.index;
  const send = async () => {
    const { status } = await adjustDualBot(bot, inputs);
    if (status !== 'rejected') onDone();
  };
  return (
    <SheetFrame
      title={st('dual_bot_adjust')}
      onClose={onDone}
      actions={[
        {
          text: st('dual_bot_adjust_save'),
          disabled: !isChanged || !areInputsValid(kind, side, inputs, { isRunning: true }),
          loading: isBusy,
          onPress: () => void send(),
        },
      ]}
    >
      <View style={style.matter}>
        <StrategyFields
          isRunning
          kind={kind}
          side={side}
          currency={bot.currency}
          inputs={inputs}
          onChange={setInputs}
        />
        {hasPriceField && <ParamsList data={[{ title: st('dual_now'), value: priceText(marketPrice) }]} />}
        <Text style={style.text}>{st('dual_bot_adjust_soon')}</Text>
      </View>
    </SheetFrame>
  );
};

/** Changes the parameters by which a running bot selects its next investments. */
export default function DCAdjustParams({ bot: { hm_order_id }, onDone }: Props) {
  const { st } = useDualTexts();
  return (
    <BotForm id={hm_order_id} action="adjustParam" title={st('dual_bot_adjust')} onDone={onDone}>
      {(bot) => <AdjustForm bot={bot} onDone={onDone} />}
    </BotForm>
  );
}

const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
