/*
 * Draws a one-line text on a filled background, in colours from the theme. The caller's `style`
 * comes last, so it can override even the colours of a strong tag.
 */
import { Text, type TextProps } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props extends TextProps {
  /** For the one tag that should stand out. */
  isStrong?: boolean;
}

/** A small tag next to a name. */
export const TagView = ({ isStrong = false, style, ...text }: Props) => {
  const ownStyle = useStyle(styles);
  return (
    <Text
      numberOfLines={1}
      maxFontSizeMultiplier={1.2}
      {...text}
      style={[ownStyle.tag, isStrong && ownStyle.strong, style]}
    />
  );
};

/**
 * `strong` replaces only the two colours, so it has to follow `tag` in the style list.
 */
const styles = createStyles((t) => ({
  tag: {
    alignSelf: 'center',
    paddingHorizontal: 4,
    borderRadius: corner.tag,
    overflow: 'hidden',
    ...font.tag,
    fontWeight: '600',
    color: t.secondary,
    backgroundColor: t.fill,
  },
  strong: { color: t.whiteFont, backgroundColor: t.action },
}));
