import ArrowUpToLine from 'lucide-react-native/icons/arrow-up-to-line';
import ListOrdered from 'lucide-react-native/icons/list-ordered';
import Star from 'lucide-react-native/icons/star';
import { View } from 'react-native';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Popover } from '@/component/overlay/Popover';
import type { WindowFrame } from '@/component/overlay/positionNextTo';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showErrorToast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ListSorting } from '@/market/screens/list/listSorting';
import { stringEnum } from '@/network/stringEnum';
import { toggleFavourite, useIsFavourite } from './toggleFavourite';

/** Actions in the context menu of a pair: change whether it is a favourite, move it to the top, or reorder all favourites. */
export const FavMenu = stringEnum('changeFav', 'setTop', 'changeRank');
export type FavMenu = keyof typeof FavMenu;

/** Mixes a colour (#RRGGBB) with white. `factor`: 0 returns the colour, 1 returns white. */
export const lightenHexColor = (color: string, factor: number): string =>
  color.replaceAll(/[\da-f]{2}/gi, (part) => {
    const value = Number.parseInt(part, 16);
    return Math.round(value + (255 - value) * factor)
      .toString(16)
      .padStart(2, '0');
  });

const overlap = 8;

interface Props {
  /** Only "changeFav" for guests, and in lists other than the favourites. */
  menus: readonly FavMenu[];
  /** The pair of the row that was pressed. */
  symbol: ExchangeSymbol;
  place: WindowFrame;
  onClose: () => void;
  /** Current sorting of the list, for the page that reorders favourites: the user's own order has no effect while a column sorts it. */
  sorting: ListSorting;
}

const pinToTop = ({ base, quote }: ExchangeSymbol) => {
  AccountManager.shared.setTopFavoriteSymbol(base, quote).subscribe({ error: showErrorToast });
  hapticTrigger(AppHapticType.sheetTip);
};

/** Context menu of a pair in a list, shown above its row. */
export const FavMenuPopover = ({ menus, symbol, place, onClose, sorting }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isDark, accent, bg } = useTheme();
  const isFavourite = useIsFavourite(symbol);
  // Dark in both modes, as the popover is always light.
  const color = isDark ? bg : accent;
  const [left, top, width, height] = place;
  const name = `${symbol.baseDisplay}/${symbol.quoteDisplay}`;
  const items: Record<FavMenu, { title: PlainMessageId; icon: typeof Star; act: () => void }> = {
    changeFav: {
      title: isFavourite ? 'market_fav_remove' : 'market_fav_add',
      icon: Star,
      act: () => toggleFavourite(symbol),
    },
    setTop: { title: 'market_fav_top', icon: ArrowUpToLine, act: () => pinToTop(symbol) },
    changeRank: {
      title: 'market_fav_arrange',
      icon: ListOrdered,
      act: () => navigate('EditFavSymbolsRankPage', { sortMethod: sorting.method, sortKey: sorting.key }),
    },
  };
  return (
    <Popover
      label={name}
      // Slightly overlaps the row.
      place={[left, top + overlap, width, height - 2 * overlap]}
      side="above"
      onClose={onClose}
      style={style.popover}
    >
      <View role="menu" aria-label={name} style={style.menu}>
        {menus.map((menu) => {
          const { title, icon: Icon, act } = items[menu];
          const isFilled = menu === 'changeFav' && isFavourite;
          return (
            <TouchableOpacity
              key={menu}
              role="menuitem"
              aria-label={st(title)}
              onPress={() => {
                onClose();
                act();
              }}
              style={style.item}
            >
              <Icon size={20} color={color} fill={isFilled ? color : 'none'} />
            </TouchableOpacity>
          );
        })}
      </View>
    </Popover>
  );
};

const styles = createStyles((t) => ({
  popover: { backgroundColor: lightenHexColor(t.accentSub, 0.8) },
  menu: { flexDirection: 'row', paddingHorizontal: 4 },
  item: { width: 48, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
