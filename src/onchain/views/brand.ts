import { useTheme } from '@/base/theme/styles';

/** The wallet's own colour, by which one knows where one is: for tags, marks and what is chosen, never for buttons. */
export const useBrand = () => {
  const { isDark } = useTheme();
  // On a light page, more would swallow the text.
  const pale = isDark ? 0.15 : 0.08;
  return {
    /** As text and icons. */
    amber: isDark ? '#F2A05C' : '#A6530F',
    /** Under them. */
    amberGround: `rgba(223, 125, 33, ${pale})`,
    /** Under what somebody has gained. */
    gainGround: `rgba(0, 176, 112, ${pale})`,
  };
};
