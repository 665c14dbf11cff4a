import { useTheme } from '@/base/theme/styles';

/** Accent colors of the on-chain wallet, for tags, icons and selected options. Buttons have the app's colors. */
export const useWalletColors = () => {
  const { isDark } = useTheme();
  // On a light background, a stronger color would make the text illegible.
  const opacity = isDark ? 0.15 : 0.08;
  return {
    /** For texts and icons. */
    amber: isDark ? '#F2A05C' : '#A6530F',
    /** Background of `amber`. */
    amberGround: `rgba(223, 125, 33, ${opacity})`,
    /** Background of profits. */
    gainGround: `rgba(0, 176, 112, ${opacity})`,
  };
};
