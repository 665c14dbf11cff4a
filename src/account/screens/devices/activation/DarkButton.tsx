import type { ComponentProps } from 'react';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';

/**
 * The guide's button, in the colour of the text. A greyed one still takes presses, so that its page can say what is
 * missing.
 */
export const DarkButton = ({ style, textStyle, disabled, ...button }: ComponentProps<typeof VButton>) => {
  const theme = useTheme();
  return (
    <VButton
      {...button}
      style={disabled ? [style, { backgroundColor: theme.divider }] : style}
      textStyle={
        disabled ? [textStyle, { color: theme.secondary }] : [{ color: theme.c_FFFFFF_000000 }, textStyle]
      }
    />
  );
};
