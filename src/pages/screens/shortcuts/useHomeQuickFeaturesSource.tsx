/*
 * Turns the shared shortcut groups into what the views draw: translated titles, icon elements, an
 * optional badge and an action. Which groups come in depends on a flag of the account, and which
 * items remain depends on the edition of the build. A press passes through one function that
 * reports it and then opens the target.
 */
import { Text, View } from 'react-native';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { report } from '@/network/report/analytics';
import { Constants } from '@/platform/constants';
import type { QuickFeature } from './QuickFeatureGroup';
import { ShortcutIcon } from './ShortcutIcon';
import { type Shortcut, shortcutGroups } from './shortcutGroups';

/**
 * Reports before opening. Shortcuts without a `click` value open just the same, but are not
 * counted.
 */
const openCounted = ({ click, open }: Shortcut) => {
  if (click) report('homepage_more_click', { click_btn: click });
  open();
};

/** The shortcuts that this edition offers, in groups. */
export const useHomeQuickFeaturesSource = (): { title: string; items: QuickFeature[] }[] => {
  const st = useStr();
  const style = useStyle(styles);
  // Anything but a plain true, such as a value that is not there yet, counts as no.
  const hasPredictions = useAppWhiteListInfo().prediction_market === true;
  const edition = Constants.isDunra ? 'sister' : 'main';
  // An item that names no edition falls back to the current one and so always passes the filter.
  // In the main edition, one marked 'sister' is left out. Groups themselves are not filtered, so
  // one can end up with no items.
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
            <Text maxFontSizeMultiplier={1} style={style.hot}>
              {st('home_shortcuts_hot')}
            </Text>
          </View>
        ),
        action: () => openCounted(item),
      })),
  }));
};

const styles = createStyles((t) => ({
  badge: {
    position: 'absolute',
    top: -4,
    start: 26,
    paddingHorizontal: 4,
    borderRadius: 4,
    backgroundColor: t.accent,
  },
  hot: { fontSize: 10, lineHeight: 14, fontWeight: '600', color: t.bg },
}));
