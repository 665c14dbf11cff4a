import { navigate } from '@/base/route/navigation';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { BotKind } from '@/bot/create/BotKind';
import { formTermsOf } from '@/bot/create/formTerms';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import { BotAboutView } from './BotAboutView';

/** Only the spot grid has a video, and not in the app's other edition, Dunra. */
const hasVideo = ({ key }: BotKind) => key.startsWith('grid_') && !Constants.isDunra;

/** Sells futures of the invested coins. These coins cover any loss, so such a bot can't be liquidated. */
const isCoinHedge = ({ key }: BotKind) => key === 'HEDGING_GRID';

const liquidatedFuturesTypes: ReadonlySet<BotKind['type']> = new Set([
  'future_grid_v4',
  'future_hedge_grid',
  'futures_martingale',
]);

const canBeLiquidated = (kind: BotKind): boolean => {
  if (isCoinHedge(kind)) return false;
  const hasBorrowedFunds = formTermsOf(kind.type).borrows !== undefined;
  return hasBorrowedFunds || liquidatedFuturesTypes.has(kind.type);
};

/** "Buys at each step down and sells at each step up", which applies to all grids that trade. */
const generalGridText = 'bot_create_grid_does';

/** Texts that describe what a kind does: its own one, and for grids also the general one. */
const textsOf = (kind: BotKind): readonly PlainMessageId[] => {
  // Only grids have levels.
  const isGrid = formTermsOf(kind.type).levelLimits !== undefined;
  // Coin hedges are grids, too, but the user can choose one that never trades.
  if (!isGrid || isCoinHedge(kind)) return [kind.text];
  // The spot grid has no other text.
  return kind.text === generalGridText ? [generalGridText] : [kind.text, generalGridText];
};

/** Describes a kind of bot and its risk. */
export const showAbout = (kind: BotKind, title = $st(kind.title)) => {
  const url = `${getHostConfig().webHost}/learn/${kind.key}`;
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <SheetFrame title={title} actions={[{ text: $st('got_it_title'), onPress: close }]}>
      <BotAboutView
        listData={[
          {
            title: $st('bot_about_how'),
            subTitle: textsOf(kind)
              .map((text) => $st(text))
              .join('\n'),
            ...(hasVideo(kind) && {
              actionTitle: $st('bot_about_video'),
              // Closes the sheet first.
              action: answerWith(() => navigate('webview', { url, title })),
            }),
          },
          {
            title: $st('bot_about_risk'),
            subTitle: $st(canBeLiquidated(kind) ? 'futures_grid_risk' : 'bot_loss_possible'),
          },
        ]}
      />
    </SheetFrame>
  ));
};
