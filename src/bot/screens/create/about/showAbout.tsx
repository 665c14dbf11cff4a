import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import type { BotKind } from '@/bot/create/BotKind';
import { familyOf } from '@/bot/screens/create/botKinds';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Constants } from '@/platform/build/constants';
import { BotAboutView } from './BotAboutView';

/** Only the spot grid has a video, and not in the app's other edition, Dunra. */
const hasVideo = ({ key }: BotKind) => key.startsWith('grid_') && !Constants.isDunra;

/** Shows how a kind of bot works, when it is suitable, and its risks. */
export const showAbout = (kind: BotKind, title = $st(kind.title)) => {
  const family = familyOf(kind);
  const url = `${getHostConfig().webHost}/learn/${kind.key}`;
  showDialog(presentInSheet(), ({ answer, leave }) => (
    <SheetFrame title={title} actions={[{ text: $st('got_it_title'), onPress: leave }]}>
      <BotAboutView
        listData={[
          {
            title: $st('bot_about_how'),
            subTitle: $st(`bot_about_${family}_how`),
            ...(hasVideo(kind) && {
              actionTitle: $st('bot_about_video'),
              // `answer` closes the sheet first.
              action: answer(() => navigate('webview', { url, title })),
            }),
          },
          { title: $st('bot_about_fits'), subTitle: $st(`bot_about_${family}_when`) },
          { title: $st('bot_about_risk'), subTitle: $st(`bot_about_${family}_risk`) },
        ]}
      />
    </SheetFrame>
  ));
};
