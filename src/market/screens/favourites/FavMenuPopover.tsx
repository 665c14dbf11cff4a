import ArrowUpToLine from 'lucide-react-native/icons/arrow-up-to-line';
import ListOrdered from 'lucide-react-native/icons/list-ordered';
import Star from 'lucide-react-native/icons/star';
import { useWindowDimensions, View } from 'react-native';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Popover, PopoverMode, PopoverPlacement, Rect } from '@/component/overlay/popover';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showErrorToast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ListSorting } from '@/market/screens/list/listSorting';
import type { RowPlace } from '@/market/screens/list/row/TickerItem';
import { named } from '@/network/named';
import { toggleFavourite, useIsFavourite } from './toggleFavourite';

/** What a long press on a row offers: keep the pair or let it go, put it first, and arrange all favourites. */
export const FavMenu = named('changeFav', 'setTop', 'changeRank');
export type FavMenu = keyof typeof FavMenu;

/** A colour (#RRGGBB) moved towards white: 0 leaves it, 1 makes it white. */
export const lightenHexColor = (color: string, factor: number): string =>
  color.replaceAll(/[\da-f]{2}/gi, (part) => {
    const value = Number.parseInt(part, 16);
    return Math.round(value + (255 - value) * factor)
      .toString(16)
      .padStart(2, '0');
  });

interface Props {
  menus: readonly FavMenu[];
  /** The row that was pressed. */
  symbol: ExchangeSymbol;
  place: RowPlace;
  isOpen: boolean;
  onClose: () => void;
  /** How the favourites are sorted. */
  sorting: ListSorting;
}

const pinToTop = ({ base, quote }: ExchangeSymbol) => {
  AccountManager.shared.setTopFavoriteSymbol(base, quote).subscribe({ error: showErrorToast });
  hapticTrigger(AppHapticType.sheetTip);
};

/** What can be done with a favourite, beside its row. */
export const FavMenuPopover = ({ menus, symbol, place, isOpen, onClose, sorting }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isDark, accent, bg } = useTheme();
  const { width } = useWindowDimensions();
  // The popover reckons from the left, but starts from the right where lines do.
  const isRightToLeft = useRightToLeft();
  const isFavourite = useIsFavourite(symbol);
  const color = isDark ? bg : accent;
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
      aria-label={name}
      from={new Rect(...place)}
      mode={PopoverMode.RN_MODAL}
      placement={[PopoverPlacement.TOP, PopoverPlacement.BOTTOM]}
      isVisible={isOpen}
      onRequestClose={onClose}
      offset={-8}
      arrowSize={{ width: 0, height: 0 }}
      backgroundStyle={style.behind}
      popoverStyle={[
        style.popover,
        isRightToLeft && { transform: [{ translateX: -width }, { translateX: '100%' }] },
      ]}
      animationConfig={{ duration: 120 }}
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
  behind: { backgroundColor: 'transparent' },
  popover: {
    borderRadius: corner.control,
    backgroundColor: lightenHexColor(t.accentSub, 0.8),
    boxShadow: '0 2px 16px rgba(0, 0, 0, 0.16)',
  },
  menu: { flexDirection: 'row', paddingHorizontal: 4 },
  item: { width: 48, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
