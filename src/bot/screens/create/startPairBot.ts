import { currentForm } from '@/base/route/currentForm';
import { $st } from '@/base/texts/translate';
import { withAgreedShare } from '@/bot/copy/agreedShare';
import type { BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import type { NewBot } from '@/bot/create/NewBot';
import type { BotSeed } from '@/bot/create/seed';
import { type StartBot, startBot } from '@/bot/create/startBot';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { openCreatedBot } from './openCreatedBot';

/**
 * Returns whether a pair is under maintenance, and then opens a sheet with the reason. `namesPair`: the text contains the name of
 * the pair, which bots with several pairs need. The option for that is called `isManualTrade`, after its first use.
 */
const showMaintenance = (symbol: ExchangeSymbol, { namesPair }: { namesPair: boolean }): boolean =>
  SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: namesPair });

/** Adds the pair to the summary that the user confirms. Bots without a summary need no confirmation. */
const withPairInSummary = <FormValues extends object, MarketValues extends object>(
  bot: NewBot<FormValues, MarketValues>,
  pairName: string | undefined,
): NewBot<FormValues, MarketValues> => {
  const { summary } = bot;
  if (!summary) return bot;
  const pairRow = { title: $st('word_pair'), value: pairName };
  return {
    ...bot,
    summary: (request, form) => {
      const ownSummary = summary(request, form);
      return { ...ownSummary, rows: [pairRow, ...ownSummary.rows] };
    },
  };
};

interface Context {
  kind: BotKind;
  symbol: ExchangeSymbol;
  /** Bot whose settings the user has copied. Its owner can get a share of the profit, to which the user has to agree. */
  seed?: BotSeed;
  /** Parameters of the page. */
  params: CreateBotParams;
}

/** Creates a bot from the form for a pair. Stops if the pair is under maintenance. */
export const startPairBot = async <FormValues extends object, MarketValues extends object>(
  bot: NewBot<FormValues, MarketValues>,
  { kind, symbol, seed, params }: Context,
): ReturnType<StartBot> => {
  const { isBasket } = kind;
  // Futures grids can be created while the market is closed, and start when it opens.
  const canWait = SymbolMaintainUtils.enableCloseMarketPreset({ symbol, botType: kind.type });
  const tradedPairs = bot.pairs ?? [symbol];
  const namesPair = bot.pairs !== undefined;
  // `done` is the number of requests that have succeeded.
  if (!canWait && tradedPairs.some((pair) => showMaintenance(pair, { namesPair })))
    return { status: 'stopped', done: 0 };

  const botWithShare = withAgreedShare(bot, kind.type, seed);
  const confirmedBot = withPairInSummary(botWithShare, isBasket ? undefined : displayNameOf(symbol));
  // `copyBot` isn't the bot whose settings are copied, but that of a lead trader: the new bot becomes a part of it.
  const { copyBot: leadBot } = params;
  const page = currentForm();
  return startBot(
    { ...confirmedBot, build: (form) => ({ ...confirmedBot.build(form), leadingBot: leadBot?.id }) },
    {
      kind,
      pair: isBasket ? undefined : { base: symbol.base, quote: symbol.quote },
      leadingBot: leadBot?.id,
      seed,
      source: params.botCreateSource,
      isFromLink: params.shareId !== undefined,
      onCreated: () => void openCreatedBot(leadBot, page),
    },
  );
};
