import { type NavigationProp, useNavigation } from '@react-navigation/native';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { navigate, type StackParams } from '@/base/route/navigation';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { formTermsOf } from '@/bot/create/formTerms';
import { isOnChain } from '@/bot/grid/isOnChain';
import { displayedPairText } from '@/bot/read/displayedPair';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { lazyView } from '@/component/loading/lazyView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIsMarketLoaded, useSymbol, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { findBotKind, kindOfOrder } from './botKinds';
import { forms } from './forms';
import { PairForm } from './PairForm';
import { isPresetGrid, presetGrids } from './readyMade/kind';
import { usePairOfKind } from './usePairOfKind';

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

/**
 * Note that the requested pair isn't available. It doesn't say that the pair was delisted: the stored catalogue can also be older
 * than the pair.
 */
const useMissingPairNote = (pair?: { base: string; quote: string }): string | undefined => {
  const st = useStr();
  const isListed = useSymbol(pair?.base, pair?.quote) !== undefined;
  const isMarketLoaded = useIsMarketLoaded(pair?.base);
  if (!pair || isListed || !isMarketLoaded) return undefined;
  // Perpetuals with a margin in USDT have the same display name as coin-margined ones.
  const isCoinMargined = futuresModeOf(pair.base, pair.quote) === GridFuturesMode.coin_m;
  const margin = isCoinMargined ? ` ${st('picker_coin_m')}` : '';
  return st('symbol_maintain_desc_manual_trade', { symbol: `${displayedPairText(pair)}${margin}` });
};

/** The bot whose settings are the initial ones, if the user copies one or creates it again. */
const copiedBotOf = ({ params }: CreateBotParams) => params?.value.order;

/** Selects the pair of the new bot, and shows its form. */
const PairSelection = ({ kind, params }: { kind: BotKind; params: CreateBotParams }) => {
  const st = useStr();
  const [selectedPair, setSelectedPair] = useState<ExchangeSymbol>();
  // The pair of the copied bot, or the one that the page which opened this form has chosen: `meme` for on-chain pairs, `initSymbol`
  // for others.
  const requestedPair = copiedBotOf(params) ?? params.botParams?.meme?.symbolInfo ?? params.initSymbol;
  const initialPair = usePairOfKind(kind, requestedPair, params.pair);
  // The current pair: `initialPair` until the user selects another one in this form. `pair` is its name, such as "BTC/USDT".
  const symbol = selectedPair ?? initialPair;
  const navigation = useNavigation<NavigationProp<StackParams, 'CreateBotDetails'>>();
  const pair = symbol?.symbol;
  // Stores the pair in the address, from which a reloaded page restores it. Not before the markets have loaded: until then, `pair`
  // can be another one, which would replace the one to restore.
  const isListed = useSymbolInfo(pair) !== undefined;
  useEffect(() => {
    if (isListed) navigation.setParams({ pair });
  }, [navigation, pair, isListed]);
  const missingPairNote = useMissingPairNote(requestedPair);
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
  return (
    <PairForm
      {...{ kind, Form, symbol, params }}
      note={selectedPair ? undefined : missingPairNote}
      onPick={isFixed ? undefined : openPairPicker}
    />
  );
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

/** Kind of the new bot, which determines the form. Undefined if there is no form for it. */
const kindOfNewBot = (params: CreateBotParams): BotKind | undefined => {
  const requestedKind = findBotKind(params.botType);
  const copiedBot = copiedBotOf(params);
  const copiedKind = copiedBot && kindOfOrder(copiedBot);
  if (!requestedKind || !copiedKind) return requestedKind ?? copiedKind;
  // Preset grids have the type of a regular grid, but a form of their own.
  if (isPresetGrid(requestedKind.key)) return requestedKind;
  // Several kinds can have the same type: "martingale" stands for bots with one coin and with several. The copied bot then decides.
  return requestedKind.type === copiedKind.type ? copiedKind : requestedKind;
};

/** Form page for bots of all kinds. */
export const BotCreation = ({ params }: { params: CreateBotParams }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const navigation = useNavigation();
  // Swiping back would discard the form.
  useEffect(() => navigation.setOptions({ gestureEnabled: false }), [navigation]);
  const kind = kindOfNewBot(params);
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
        <PairSelection key={`${kind.key} ${copiedBotOf(params)?.id ?? ''}`} kind={kind} params={params} />
      ) : (
        <EmptyComponent text={st('bot_create_unknown')} style={{ paddingTop: 96 }} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  about: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
