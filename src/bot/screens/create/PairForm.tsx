import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { currentForm } from '@/base/route/currentForm';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { withAgreedShare } from '@/bot/copy/agreedShare';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import type { BotSeed } from '@/bot/create/seed';
import { type StartBot, startBot } from '@/bot/create/startBot';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { Notes } from '@/bot/screens/components/Notes';
import { FormScope } from '@/component/form/FormScope';
import { lazyView } from '@/component/loading/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { FormHeaderContext } from './components/FormFrame';
import { HasChartContext } from './components/FormRange';
import { IsBalanceLoadingContext, IsPaidByAccountContext } from './components/InvestField';
import { StopLossRequestContext } from './components/stopLossRequest';
import { CreateBotHeader, useCandles } from './CreateBotHeader';
import { openCreatedBot } from './openCreatedBot';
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

/**
 * Returns whether a pair is under maintenance, and then opens a sheet with the reason. `namesPair`: the text contains the name of
 * the pair, which bots with several pairs need. The option for that is called `isManualTrade`, after its first use.
 */
const showMaintenance = (symbol: ExchangeSymbol, { namesPair }: { namesPair: boolean }): boolean =>
  SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: namesPair });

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
  // `copyBot`: the lead trader's bot that the new one will belong to, if any.
  const leadBotId = params.copyBot?.id;
  const { funds, isBalanceUnknown } = useFunds(symbol, leadBotId);
  const candles = useCandles();
  // Number of requests without a response. It is part of the form's `key`, so each one resets the form.
  const [unansweredCount, setUnansweredCount] = useState(0);
  const [isStopLossRequested, setStopLossRequested] = useState(params.opensStopLoss ?? false);
  const { isBasket } = kind;
  const seed = seedFor(symbol, kind, params);

  const start: StartBot = async (bot) => {
    // Futures grids can be created while the market is closed, and start when it opens.
    const canWait = SymbolMaintainUtils.enableCloseMarketPreset({ symbol, botType: kind.type });
    const tradedPairs = bot.pairs ?? [symbol];
    const namesPair = bot.pairs !== undefined;
    // `done` is the number of requests that have succeeded.
    if (!canWait && tradedPairs.some((pair) => showMaintenance(pair, { namesPair })))
      return { status: 'stopped', done: 0 };

    // The leader of a copied bot can get a share of the profit, to which the user has to agree.
    const botWithShare = withAgreedShare(bot, kind.type, seed);
    const { summary } = botWithShare;
    // Adds the id of the lead bot to the request, and the pair to the summary that the user confirms.
    const pairRow = { title: $st('word_pair'), value: isBasket ? undefined : displayNameOf(symbol) };
    const botWithPair: typeof bot = {
      ...botWithShare,
      build: (form) => ({ ...botWithShare.build(form), leadingBot: leadBotId }),
      summary:
        summary &&
        ((request, form) => {
          const baseSummary = summary(request, form);
          return { ...baseSummary, rows: [pairRow, ...baseSummary.rows] };
        }),
    };
    const page = currentForm();
    const outcome = await startBot(botWithPair, {
      kind,
      pair: isBasket ? undefined : { base: symbol.base, quote: symbol.quote },
      leadingBot: leadBotId,
      seed,
      source: params.botCreateSource,
      isFromLink: params.shareId !== undefined,
      onCreated: () => void openCreatedBot(params.copyBot, page),
    });
    // The bot may have been created: an empty form prevents that a second tap creates another one.
    if (outcome.status === 'unknown') setUnansweredCount((count) => count + 1);
    return outcome;
  };

  const header = !isBasket && (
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
