import { dispatch } from '@/base/store/store';
import { REVERSE_TICKER } from '@/base/theme/themeSlice';

// Spare: no page needs these colours apart from the rest of the theme.

/** A red that is the same in both themes, for warnings. */
export const TICKER_COLOR_RED = '#F04848';

/** Swaps the colours of rise and fall alone; the settings choose both with `changeColorMode`. */
export const reverseTicker = (reversed: boolean) => dispatch(REVERSE_TICKER, reversed);
