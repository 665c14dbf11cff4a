/*
 * Draws a star that is filled while the pair is a favourite. A tap starts the change and replaces
 * the star with a loading ring until `toggleFavourite` calls back. The button is disabled
 * meanwhile, so a second tap can't start an opposite change.
 */
import Star from 'lucide-react-native/icons/star';
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingRing } from '@/component/loading/LoadingRing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toggleFavourite, useIsFavourite } from '@/market/screens/favourites/toggleFavourite';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';

const iconSize = 16;

/** Star button that adds a pair to the favourites or removes it. */
export const SymbolPick = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const [isBusy, setBusy] = useState(false);
  const isFavourite = useIsFavourite(symbol);
  const toggle = () => {
    // Has to come before the call: if the callback ran at once, the reverse order would leave the
    // button busy for good.
    setBusy(true);
    toggleFavourite(symbol, () => setBusy(false));
  };
  const color = isFavourite ? theme.colorWarning : theme.accent;
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={isFavourite}
      aria-busy={isBusy}
      aria-label={st('search_favourite', { pair: displayNameOf(symbol) })}
      disabled={isBusy}
      onPress={toggle}
      style={style.touch}
    >
      {isBusy ? (
        <LoadingRing size={20} color={theme.secondarySub} style={style.busy} />
      ) : (
        <Star size={iconSize} color={color} fill={isFavourite ? color : 'none'} />
      )}
    </TouchableOpacity>
  );
};

/**
 * The ring is scaled down to 20 × 0.68 = 13.6 pixels, which fits in the 16 pixels of the star that
 * it replaces.
 */
const styles = createStyles(() => ({
  touch: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  busy: { width: iconSize, height: iconSize, transform: [{ scale: 0.68 }] },
}));
