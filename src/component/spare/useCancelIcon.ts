// Spare: not used by any page at present.

import type { ImageProps } from 'expo-image';
import { useLocale } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import earlierEnglishWhite from '@/component/icon/cancelIcon/pictures/earlier/grid_pro_cancel_en_white.png';
import mainChinaBlack from '@/component/icon/cancelIcon/pictures/main/grid_pro_cancel_cn_black.png';
import mainChinaWhite from '@/component/icon/cancelIcon/pictures/main/grid_pro_cancel_cn_white.png';
import mainEnglishBlack from '@/component/icon/cancelIcon/pictures/main/grid_pro_cancel_en_black.png';
import mainEnglishWhite from '@/component/icon/cancelIcon/pictures/main/grid_pro_cancel_en_white.png';
import mainTaiwanBlack from '@/component/icon/cancelIcon/pictures/main/grid_pro_cancel_tw_black.png';
import mainTaiwanWhite from '@/component/icon/cancelIcon/pictures/main/grid_pro_cancel_tw_white.png';
import sisterChinaBlack from '@/component/icon/cancelIcon/pictures/sister/grid_pro_cancel_cn_black.png';
import sisterChinaWhite from '@/component/icon/cancelIcon/pictures/sister/grid_pro_cancel_cn_white.png';
import sisterEnglishBlack from '@/component/icon/cancelIcon/pictures/sister/grid_pro_cancel_en_black.png';
import sisterTaiwanBlack from '@/component/icon/cancelIcon/pictures/sister/grid_pro_cancel_tw_black.png';
import sisterTaiwanWhite from '@/component/icon/cancelIcon/pictures/sister/grid_pro_cancel_tw_white.png';
import { Constants } from '@/platform/build/constants';

/**
 * Taken from the props of `expo-image`, so the result of `useCancelIcon` fits the `source` of its
 * `Image`.
 */
type ImageSource = ImageProps['source'];
/** Pictures for the light theme ("white" in the file name) and for the dark one ("black"). */
type ThemedImages = [light: ImageSource, dark: ImageSource];

/**
 * The pictures of one edition: `chinese` is looked up by locale, and `others` serves each locale
 * that has no entry there.
 */
interface Edition {
  /**
   * `Partial` makes a lookup possibly undefined, so the compiler insists on a fallback such as
   * `others`.
   */
  chinese: Partial<Record<string, ThemedImages>>;
  others: ThemedImages;
}

/**
 * In each pair, the light picture has to come first. Both elements have the same type, so the
 * compiler wouldn't notice if they were swapped.
 */
const mainEdition: Edition = {
  chinese: { 'zh-CN': [mainChinaWhite, mainChinaBlack], 'zh-TW': [mainTaiwanWhite, mainTaiwanBlack] },
  others: [mainEnglishWhite, mainEnglishBlack],
};

const sisterEdition: Edition = {
  chinese: {
    'zh-CN': [sisterChinaWhite, sisterChinaBlack],
    'zh-TW': [sisterTaiwanWhite, sisterTaiwanBlack],
  },
  // The sister edition has no light picture in English of its own.
  others: [earlierEnglishWhite, sisterEnglishBlack],
};

/** The picture for the cancel option in grid forms. */
export const useCancelIcon = (): ImageSource => {
  const { chinese, others } = Constants.isDunra ? sisterEdition : mainEdition;
  // With the locale "zh-TW", the main edition gives `mainTaiwanWhite` and `mainTaiwanBlack`. A
  // locale without an entry gives undefined, and so the English pair of `others`. The key has to
  // match exactly, including the region.
  const [light, dark] = chinese[useLocale()] ?? others;
  // Both hooks are called on each render, whichever picture is chosen, so the icon follows a
  // change of language or theme.
  return useTheme().isLight ? light : dark;
};
