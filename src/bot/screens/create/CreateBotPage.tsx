/*
 * Shows the page on which a new bot is set up. The page's parameters determine the kind of bot,
 * and the kind determines the title, the help and the lazily loaded form. `BotCreation` draws the
 * frame, while `BotForm` adds the selected pair and hands both to `PairForm`. Parameters that
 * match no kind, and kinds without a form, lead to a text instead.
 */
import { useNavigation } from '@react-navigation/native';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import { useEffect } from 'react';
import { View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { BotFormProps, BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { isOnChain } from '@/bot/grid/isOnChain';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { lazyView } from '@/component/loading/lazyView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { toast } from '@/component/toast/toast';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { forms } from './forms';
import { copiedBotOf, kindOfNewBot } from './kindOfNewBot';
import { openPairPicker } from './openPairPicker';
import { PairForm } from './PairForm';
import { useSelectedPair } from './useSelectedPair';

/**
 * Created once for the module: a lazy view made during rendering would be a new component type
 * each time, so React would remount the form and lose its input.
 */
const formViews = new Map(
  Object.entries(forms).map(([key, load]) => {
    const { View: Form } = lazyView<BotFormProps>(async () => (await load()).default, {
      name: `form ${key}`,
      fallback: <SkeletonRows hasIcons={false} />,
      Problem: ({ onRetry }) => <PageLoadingOrError isLoading={false} onRetry={onRetry} />,
    });
    // `as const` keeps this a pair of key and view. As a plain array, it wouldn't fit the entries
    // that `Map` expects.
    return [key, Form] as const;
  }),
);

/** Form for a new bot, in which the user can select its pair. */
const BotForm = ({ kind, params }: { kind: BotKind; params: CreateBotParams }) => {
  const st = useStr();
  const { pair, selectPair, note } = useSelectedPair(kind, params);
  const Form = formViews.get(kind.key);
  if (!Form) return <EmptyComponent text={st('bot_create_unknown')} style={{ paddingTop: 96 }} />;
  // There may be no pair to show yet. Below this line, `pair` is defined, which the picker and the
  // form rely on.
  if (!pair) return <MarketsPlaceholder />;
  // `kind.pair` is the name of a market, or an object if this kind of bot can only trade that pair.
  const hasSinglePair = typeof kind.pair !== 'string';
  const isPairFixed = hasSinglePair || params.disabledChangeSymbol;
  const pickPair = () => openPairPicker({ kind, params, currentPair: pair, selectPair });
  // Without `onPick`, the header disables the button with the pair's name and hides its arrow.
  return (
    <PairForm {...{ kind, Form, params, note }} symbol={pair} onPick={isPairFixed ? undefined : pickPair} />
  );
};

/**
 * The help is only loaded on demand. The second callback handles a failed import, and uses `$st`
 * because hooks such as `useStr` can't be called outside of rendering.
 */
const showHelp = (kind: BotKind, title: string) =>
  void import('./about/showAbout').then(
    ({ showAbout }) => showAbout(kind, title),
    () => toast($st('view_failed')),
  );

/** Title of the kind. Spot grids of on-chain pairs have their own. */
const useTitle = (kind: BotKind | undefined, params: CreateBotParams): string => {
  const st = useStr();
  // The form adds the name of its current pair to the page's address. Until then, the title follows the requested on-chain pair.
  const currentPair = useSymbolInfo(params.pair);
  const requestedOnChainPair = params.botParams?.meme?.symbolInfo;
  // The current pair takes precedence, so the title changes when the user moves from an on-chain
  // pair to another one.
  const pair = currentPair ?? requestedOnChainPair;
  if (!kind) return st('bot_create_title');
  // For example, `grid_v5` with an on-chain pair gets the special title, but any other kind with
  // the same pair keeps `kind.title`.
  const isOnChainGrid = kind.key === 'grid_v5' && pair !== undefined && isOnChain(pair);
  return st(isOnChainGrid ? 'bot.on.chain.grid.order.title.suffix' : kind.title);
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
  // The `key` of `BotForm` joins the kind and the id of the copied bot, so a change of either
  // starts with fresh state. The pair isn't part of it: `PairForm` resets its form for a new pair
  // by itself.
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
        <BotForm key={`${kind.key} ${copiedBotOf(params)?.id ?? ''}`} kind={kind} params={params} />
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
