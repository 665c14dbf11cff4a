import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import type { BotSeed } from '@/bot/create/seed';
import type { StartBot } from '@/bot/create/startBot';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { Notes } from '@/bot/screens/components/Notes';
import { FormScope } from '@/component/form/FormScope';
import { lazyView } from '@/component/loading/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { FormHeaderContext } from './components/FormFrame';
import { HasChartContext } from './components/FormRange';
import { IsBalanceLoadingContext, IsPaidByAccountContext } from './components/InvestField';
import { StopLossRequestContext } from './components/stopLossRequest';
import { CreateBotHeader, useCandles } from './CreateBotHeader';
import { startPairBot } from './startPairBot';
import { useFunds } from './useFunds';

const { View: MaintenanceTips } = lazyView(
  async () => {
    const [{ SymbolMaintainTips }] = await Promise.all([
      import('@/market/screens/maintenance/SymbolMaintainTips'),
      loadTexts('market'),
    ]);
    return SymbolMaintainTips;
  },
  { name: 'maintenance' },
);

/**
 * The bot whose settings the form starts with, if the user copies one. Undefined once the user has selected another pair, as the
 * prices in the settings only apply to their own pair. For bots with several coins (`isBasket`), the pair makes no difference.
 */
const seedFor = (symbol: ExchangeSymbol, kind: BotKind, params: CreateBotParams): BotSeed | undefined => {
  const seed = params.params?.value;
  const isSamePair = seed?.order.symbol === symbol.symbol;
  return kind.isBasket || isSamePair ? seed : undefined;
};

interface Props {
  kind: BotKind;
  Form: ComponentType<BotFormProps>;
  symbol: ExchangeSymbol;
  /** Opens the choice of another pair. Undefined if the pair is fixed. */
  onPick?: () => void;
  params: CreateBotParams;
  /** Shown if the requested pair isn't available. */
  note?: string;
}

/** Form of a bot kind for one pair, with the header of the page, the balance, and the function that creates the bot. */
export const PairForm = ({ kind, Form, symbol, onPick, params, note }: Props) => {
  const style = useStyle(styles);
  // `copyBot` isn't the bot whose settings are copied, but that of a lead trader: the new bot becomes a part of it, and is paid by it.
  const leadBotId = params.copyBot?.id;
  const { funds, isBalanceUnknown } = useFunds(symbol, leadBotId);
  const candles = useCandles();
  // Number of requests without a response. It is part of the form's `key`, so each one resets the form.
  const [unansweredCount, setUnansweredCount] = useState(0);
  const [isStopLossRequested, setStopLossRequested] = useState(params.opensStopLoss ?? false);
  const seed = seedFor(symbol, kind, params);

  const start: StartBot = async (bot) => {
    const outcome = await startPairBot(bot, { kind, symbol, seed, params });
    // The bot may have been created: an empty form prevents that a second tap creates another one.
    if (outcome.status === 'unknown') setUnansweredCount((count) => count + 1);
    return outcome;
  };

  const header = !kind.isBasket && (
    <>
      <CreateBotHeader symbol={symbol} onPick={onPick} {...candles} />
      <View style={style.tips}>
        <Notes notes={[note !== undefined && { text: note, isWarning: true }]} />
        <MaintenanceTips symbolInfo={symbol} botType={kind.type} />
      </View>
    </>
  );
  return (
    <FormHeaderContext value={header}>
      <HasChartContext value={candles.hasCandles}>
        <IsBalanceLoadingContext value={isBalanceUnknown}>
          <IsPaidByAccountContext value={isPaidByAccount(symbol.quote, leadBotId)}>
            <FormScope subject={symbol.symbol}>
              <StopLossRequestContext
                value={{ isPending: isStopLossRequested, setPending: setStopLossRequested }}
              >
                <Form
                  key={`${symbol.symbol} ${seed?.order.id ?? ''} ${unansweredCount}`}
                  {...{ kind, symbol, funds, seed, params, onPick }}
                  start={start}
                />
              </StopLossRequestContext>
            </FormScope>
          </IsPaidByAccountContext>
        </IsBalanceLoadingContext>
      </HasChartContext>
    </FormHeaderContext>
  );
};

const styles = createStyles(() => ({ tips: { paddingHorizontal: 16 } }));
