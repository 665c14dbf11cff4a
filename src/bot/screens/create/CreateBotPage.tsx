import { type NavigationProp, useNavigation } from '@react-navigation/native';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import { type ComponentType, useEffect, useState } from 'react';
import { View } from 'react-native';
import { currentForm } from '@/base/route/currentForm';
import { navigate, type StackParams } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { withAgreedShare } from '@/bot/copy/agreedShare';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { formTermsOf } from '@/bot/create/formTerms';
import { type StartBot, startBot } from '@/bot/create/startBot';
import { isOnChain } from '@/bot/grid/isOnChain';
import { isPaidByAccount } from '@/bot/isPaidByAccount';
import { displayedPairText } from '@/bot/read/displayedPair';
import { Notes } from '@/bot/screens/components/Notes';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormScope } from '@/component/form/FormScope';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { lazyView } from '@/component/loading/lazyView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { useIsMarketLoaded, useSymbol, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { findBotKind, kindOfOrder } from './botKinds';
import { FormHeaderContext } from './components/FormFrame';
import { HasChartContext } from './components/FormRange';
import { IsBalanceLoadingContext, IsPaidByAccountContext } from './components/InvestField';
import { StopLossRequestContext } from './components/stopLossRequest';
import { CreateBotHeader, useCandles } from './CreateBotHeader';
import { forms } from './forms';
import { openCreatedBot } from './openCreatedBot';
import { isPresetGrid, presetGrids } from './readyMade/kind';
import { useFunds } from './useFunds';
import { usePairOfKind } from './usePairOfKind';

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

const formViews = new Map(
  Object.entries(forms).map(([key, load]) => {
    const { View: Form } = lazyView<BotFormProps>(async () => (await load()).default, {
      name: `form ${key}`,
      fallback: <SkeletonRows hasIcons={false} />,
      Problem: ({ onRetry }) => <PageLoadingOrError isLoading={false} onRetry={onRetry} />,
    });
    return [key, Form] as const;
  }),
);

interface FormProps {
  kind: BotKind;
  Form: ComponentType<BotFormProps>;
  symbol: ExchangeSymbol;
  /** Opens the choice of another pair. Undefined if the pair is fixed. */
  onPick?: () => void;
  params: CreateBotParams;
  /** Shown if the requested pair isn't available. */
  note?: string;
}

const PairForm = ({ kind, Form, symbol, onPick, params, note }: FormProps) => {
  const style = useStyle(styles);
  // `copyBot`: the lead trader's bot that the new one will belong to, if any.
  const { funds, isBalanceUnknown } = useFunds(symbol, params.copyBot?.id);
  const candles = useCandles();
  const [unansweredCount, setUnansweredCount] = useState(0);
  const [isPending, setPending] = useState(params.opensStopLoss ?? false);
  // The bot whose settings are copied, if any.
  const value = params.params?.value;
  const { isBasket } = kind;
  // Prices in the settings only apply to the pair of the original bot. Bots with several coins (`isBasket`) have no such prices.
  const seed = value && (isBasket || value.order.symbol === symbol.symbol) ? value : undefined;
  const start: StartBot = async (bot) => {
    // Futures grids can be created while the market is closed, and start when it opens.
    const canWait = SymbolMaintainUtils.enableCloseMarketPreset({ symbol, botType: kind.type });
    // Names the pair (`isManualTrade`) if the bot can have several.
    const showMaintenance = (pair: ExchangeSymbol) =>
      SymbolMaintainUtils.showMaintainSheetIfNeed({
        symbol: pair,
        $st,
        isManualTrade: bot.pairs !== undefined,
      });
    // `showMaintenance` returns true if it has opened a sheet with the reason. `done`: no request was sent.
    if (!canWait && (bot.pairs ?? [symbol]).some(showMaintenance)) return { status: 'stopped', done: 0 };
    const botWithShare = withAgreedShare(bot, kind.type, seed);
    const { summary } = botWithShare;
    const pair = { title: $st('word_pair'), value: isBasket ? undefined : displayNameOf(symbol) };
    const botWithPair: typeof bot = {
      ...botWithShare,
      build: (form) => ({ ...botWithShare.build(form), leadingBot: params.copyBot?.id }),
      summary:
        summary &&
        ((request, form) => {
          const baseSummary = summary(request, form);
          return { ...baseSummary, rows: [pair, ...baseSummary.rows] };
        }),
    };
    const page = currentForm();
    const outcome = await startBot(botWithPair, {
      kind,
      pair: isBasket ? undefined : { base: symbol.base, quote: symbol.quote },
      leadingBot: params.copyBot?.id,
      seed,
      source: params.botCreateSource,
      isFromLink: params.shareId !== undefined,
      onCreated: () => void openCreatedBot(params.copyBot, page),
    });
    // Resets the form after a lost response, so that a second tap can't create another bot.
    if (outcome.status === 'unknown') setUnansweredCount((count) => count + 1);
    return outcome;
  };
  return (
    <FormHeaderContext
      value={
        !isBasket && (
          <>
            <CreateBotHeader symbol={symbol} onPick={onPick} {...candles} />
            <View style={style.tips}>
              <Notes notes={[note !== undefined && { text: note, isWarning: true }]} />
              <MaintenanceTips symbolInfo={symbol} botType={kind.type} />
            </View>
          </>
        )
      }
    >
      <HasChartContext value={candles.hasCandles}>
        <IsBalanceLoadingContext value={isBalanceUnknown}>
          <IsPaidByAccountContext value={isPaidByAccount(symbol.quote, params.copyBot?.id)}>
            <FormScope subject={symbol.symbol}>
              <StopLossRequestContext value={{ isPending, setPending }}>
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

const PairSelection = ({ kind, params }: { kind: BotKind; params: CreateBotParams }) => {
  const st = useStr();
  const [selectedPair, setSelectedPair] = useState<ExchangeSymbol>();
  const requestedPair = params.params?.value.order ?? params.botParams?.meme?.symbolInfo ?? params.initSymbol;
  const initialPair = usePairOfKind(kind, requestedPair, params.pair);
  const symbol = selectedPair ?? initialPair;
  const navigation = useNavigation<NavigationProp<StackParams, 'CreateBotDetails'>>();
  const pair = symbol?.symbol;
  // Until the markets have loaded, only the address contains the selected pair, so the address must not change before.
  const isListed = useSymbolInfo(pair) !== undefined;
  useEffect(() => {
    if (isListed) navigation.setParams({ pair });
  }, [navigation, pair, isListed]);
  const isUnavailable = useSymbol(requestedPair?.base, requestedPair?.quote) === undefined && !selectedPair;
  const isMarketLoaded = useIsMarketLoaded(requestedPair?.base);
  const missingPair = isUnavailable && isMarketLoaded ? requestedPair : undefined;
  // Perpetuals with a margin in USDT have the same display name.
  const isCoinMargined =
    missingPair && futuresModeOf(missingPair.base, missingPair.quote) === GridFuturesMode.coin_m;
  const margin = isCoinMargined ? ` ${st('picker_coin_m')}` : '';
  // Doesn't say that the pair was delisted: it can also be missing because the stored catalogue is older than the pair.
  const note =
    missingPair &&
    st('symbol_maintain_desc_manual_trade', { symbol: `${displayedPairText(missingPair)}${margin}` });
  const Form = formViews.get(kind.key);
  if (!Form) return <EmptyComponent text={st('bot_create_unknown')} style={{ paddingTop: 96 }} />;
  if (!symbol) return <MarketsPlaceholder />;
  const openPairPicker = () => {
    // On-chain grids have their own pair picker. The link that opened the form decides this, not the current pair.
    if (params.botParams?.isSnarlow) navigate('OnChainSymbolPicker', { onSymbolPickResult: setSelectedPair });
    else if (kind.pair === 'coinMargined')
      navigate('CoinMarginSymbolPicker', { onSymbolPickResult: setSelectedPair });
    else
      navigate('symbolPicker', {
        pickFutures: symbol.symbolType === ExchangeSymbolType.future_perpetual,
        enableMaxLeverage: true,
        ignoreCoinMargin: kind.pair !== 'anyFutures',
        // Decides whether the picker offers tokens of US stocks.
        from: kind.key === presetGrids.bonus ? 'BOT_BONUS_AI_SELECTOR' : formTermsOf(kind.type).picker,
        onSymbolPickResult: setSelectedPair,
      });
  };
  // Kinds for a single pair contain it as an object.
  const isFixed = typeof kind.pair !== 'string' || params.disabledChangeSymbol;
  return <PairForm {...{ kind, Form, symbol, params, note }} onPick={isFixed ? undefined : openPairPicker} />;
};

const showHelp = (kind: BotKind, title: string) =>
  void import('./about/showAbout').then(
    ({ showAbout }) => showAbout(kind, title),
    () => toast($st('view_failed')),
  );

/** Title of the kind. Spot grids of on-chain pairs have their own. */
const useTitle = (kind: BotKind | undefined, { pair, botParams }: CreateBotParams): string => {
  const st = useStr();
  // `pair` is only set after the first render.
  const symbol = useSymbolInfo(pair) ?? botParams?.meme?.symbolInfo;
  if (!kind) return st('bot_create_title');
  return kind.key === 'grid_v5' && symbol && isOnChain(symbol)
    ? st('bot.on.chain.grid.order.title.suffix')
    : st(kind.title);
};

/** Form page for bots of all kinds. */
export const BotCreation = ({ params }: { params: CreateBotParams }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const navigation = useNavigation();
  // Swiping back would discard the form.
  useEffect(() => navigation.setOptions({ gestureEnabled: false }), [navigation]);
  const order = params.params?.value.order;
  const requestedKind = findBotKind(params.botType);
  const copiedKind = order && kindOfOrder(order);
  // Types can be ambiguous: "martingale" stands for bots with one coin and with several. The copied bot then decides, except for
  // preset grids, which have the type of a regular grid but a form of their own.
  const usesRequestedKind =
    requestedKind && (isPresetGrid(requestedKind.key) || requestedKind.type !== copiedKind?.type);
  const kind = usesRequestedKind ? requestedKind : (copiedKind ?? requestedKind);
  const title = useTitle(kind, params);
  return (
    <View style={style.page}>
      <PageHeader
        title={params.copyBot ? `${title} - ${st('copy_bot_trade_lead')}` : title}
        end={
          kind && (
            <TouchableOpacity
              role="button"
              aria-label={st('bot_about')}
              onPress={() => showHelp(kind, title)}
              style={style.about}
            >
              <CircleQuestionMark size={20} color={accent} />
            </TouchableOpacity>
          )
        }
      />
      {kind ? (
        <PairSelection key={`${kind.key} ${order?.id ?? ''}`} kind={kind} params={params} />
      ) : (
        <EmptyComponent text={st('bot_create_unknown')} style={{ paddingTop: 96 }} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  tips: { paddingHorizontal: 16 },
  about: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
