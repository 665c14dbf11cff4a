import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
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

const liquidatedTypes: ReadonlySet<BotKind['type']> = new Set([
  'future_grid_v4',
  'future_hedge_grid',
  'futures_martingale',
]);

/** Describes a kind of bot and its risk. */
export const showAbout = (kind: BotKind, title = $st(kind.title)) => {
  const { borrows, levelLimits } = formTermsOf(kind.type);
  // This kind sells futures of the coins that the user has invested. They cover any loss, so this can't be liquidated.
  const isCoinHedge = kind.key === 'HEDGING_GRID';
  const canBeLiquidated = !isCoinHedge && (borrows !== undefined || liquidatedTypes.has(kind.type));
  // Grids also get the general text "Buys at each step down and sells at each step up". Some coin hedges don't trade.
  const isTradingGrid = levelLimits && !isCoinHedge;
  // A set, as the general text is the only one of some kinds.
  const texts = new Set([kind.text, ...(isTradingGrid ? (['bot_create_grid_does'] as const) : [])]);
  const url = `${getHostConfig().webHost}/learn/${kind.key}`;
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <SheetFrame title={title} actions={[{ text: $st('got_it_title'), onPress: close }]}>
      <BotAboutView
        listData={[
          {
            title: $st('bot_about_how'),
            subTitle: Array.from(texts, (text) => $st(text)).join('\n'),
            ...(hasVideo(kind) && {
              actionTitle: $st('bot_about_video'),
              // Closes the sheet first.
              action: answerWith(() => navigate('webview', { url, title })),
            }),
          },
          {
            title: $st('bot_about_risk'),
            subTitle: $st(canBeLiquidated ? 'futures_grid_risk' : 'bot_loss_possible'),
          },
        ]}
      />
    </SheetFrame>
  ));
};
