import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';

/** A note below prices of coin-margined pairs (CM), which are displayed inverted. A tap explains it. */
export const CMPriceTip = ({ tip, desc }: { tip: string; desc: string }) => {
  const { colorWarning } = useTheme();
  return (
    <DottedUnderlineText
      value={tip}
      tip={desc}
      textStyle={font.tag}
      textColor={colorWarning}
      dotColor={colorWarning}
    />
  );
};
