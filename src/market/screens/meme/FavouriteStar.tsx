/*
 * Draws a star as a checkbox that is filled while the coin is a favourite. The component keeps no
 * state of its own: a press calls `toggleFavourite`, and the look and the checked state both come
 * from `useIsFavourite`.
 */
import Star from 'lucide-react-native/icons/star';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toggleFavourite, useIsFavourite } from '@/market/screens/favourites/toggleFavourite';

/** Star button for adding a coin to the favourites. Guests' favourites are stored on the device. */
export const FavouriteStar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning, secondary } = useTheme();
  const isFavourite = useIsFavourite(symbol);
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={isFavourite}
      aria-label={st('meme_favourite', { coin: symbol.baseDisplay })}
      hitSlop={{ left: 8 }}
      onPress={() => toggleFavourite(symbol)}
      style={style.star}
    >
      <Star
        size={16}
        color={isFavourite ? colorWarning : secondary}
        fill={isFavourite ? colorWarning : 'none'}
      />
    </TouchableOpacity>
  );
};

/**
 * The box is 36 wide, and the star's `hitSlop` adds 8 on the left, which gives a touch target of
 * 44 by at least 44.
 */
const styles = createStyles(() => ({
  star: { width: 36, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
}));
