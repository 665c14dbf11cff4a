/*
 * Turns the plain shortcut groups into items that can be rendered, with translated titles, an
 * icon, an optional badge and an action. Keys stay untranslated, because saved selections are
 * matched against them.
 */
import { Text, View } from 'react-native';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { report } from '@/network/report/analytics';
import { Constants } from '@/platform/build/constants';
import type { QuickFeature } from './QuickFeatureGroup';
import { type Shortcut, shortcutGroups } from './shortcutGroups';
import { ShortcutIcon } from './ShortcutIcon';

/**
 * Reports before opening the page. A shortcut without a `click` name opens unreported.
 */
const openAndReport = ({ click, open }: Shortcut) => {
  if (click) report('homepage_more_click', { click_btn: click });
  open();
};

/** The shortcuts of this edition, in groups. */
export const useHomeQuickFeaturesSource = (): { title: string; items: QuickFeature[] }[] => {
  const st = useStr();
  const style = useStyle(styles);
  // Anything but a clear `true`, such as a missing value, counts as no access to predictions.
  const hasPredictions = useAppWhiteListInfo().prediction_market === true;
  // The app is published in two editions. Dunra, the sister edition, lacks some features, and has others instead.
  const edition = Constants.isDunra ? 'sister' : 'main';
  // An item without an edition takes the current one and so passes in both. One marked 'sister' is
  // dropped in the main edition, as 'sister' differs from 'main'. A group stays in the result even
  // if no item is left in it.
  return shortcutGroups(hasPredictions).map(({ title, items }) => ({
    title: st(title),
    items: items
      .filter((item) => (item.edition ?? edition) === edition)
      .map((item) => ({
        key: item.key,
        title: st(item.title),
        icon: <ShortcutIcon icon={item.icon} />,
        badge: item.isHot && (
          <View style={style.badge}>
            <Text numberOfLines={1} maxFontSizeMultiplier={1} style={style.hot}>
              {st('home_shortcuts_hot')}
            </Text>
          </View>
        ),
        action: () => openAndReport(item),
      })),
  }));
};

const styles = createStyles((t) => ({
  // Wider than the icon, as the word is long in some languages.
  badge: { position: 'absolute', top: -4, start: 26, width: 60, alignItems: 'flex-start' },
  hot: {
    paddingHorizontal: 4,
    borderRadius: corner.tag,
    overflow: 'hidden',
    fontSize: 10,
    lineHeight: 14,
    fontWeight: '600',
    color: t.bg,
    backgroundColor: t.accent,
  },
}));
