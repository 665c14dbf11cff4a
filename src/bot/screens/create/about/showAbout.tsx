import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import type { BotKind } from '@/bot/create/BotKind';
import { formTermsOf } from '@/bot/create/formTerms';
import { familyOf } from '@/bot/screens/create/botKinds';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import { BotAboutView } from './BotAboutView';

/** Only the spot grid has a video, and not in the app's other edition, Dunra. */
const hasVideo = ({ key }: BotKind) => key.startsWith('grid_') && !Constants.isDunra;

/** Kinds that differ so much from the others of their family that only their own description is shown. */
const kindsWithOwnText: ReadonlySet<string> = new Set(['smart_copy', 'HEDGING_GRID']);

/** Grids with borrowed funds have the risks of futures. */
const riskFamilyOf = (kind: BotKind) => {
  const family = familyOf(kind);
  return family === 'grid' && formTermsOf(kind.type).borrows ? 'futuresGrid' : family;
};

/** Shows how a kind of bot works, when it is suitable, and its risks. */
export const showAbout = (kind: BotKind, title = $st(kind.title)) => {
  const family = familyOf(kind);
  const hasOwnText = kindsWithOwnText.has(kind.key);
  const url = `${getHostConfig().webHost}/learn/${kind.key}`;
  showDialog(presentInSheet(), ({ answer, leave }) => (
    <SheetFrame title={title} actions={[{ text: $st('got_it_title'), onPress: leave }]}>
      <BotAboutView
        listData={[
          {
            title: $st('bot_about_how'),
            subTitle: $st(hasOwnText ? kind.text : `bot_about_${family}_how`),
            ...(hasVideo(kind) && {
              actionTitle: $st('bot_about_video'),
              // `answer` closes the sheet first.
              action: answer(() => navigate('webview', { url, title })),
            }),
          },
          ...(hasOwnText
            ? []
            : [
                { title: $st('bot_about_fits'), subTitle: $st(`bot_about_${family}_when`) },
                { title: $st('bot_about_risk'), subTitle: $st(`bot_about_${riskFamilyOf(kind)}_risk`) },
              ]),
        ]}
      />
    </SheetFrame>
  ));
};
