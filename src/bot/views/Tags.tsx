/*
 * Renders one `TagView` per tag, coloured by its tone, and nothing if `tags` is undefined.
 */
import type { StyleProp, TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Tag } from '@/bot/card/BotPresentation';
import { TagView } from '@/component/text/TagView';

interface Props {
  tags: readonly Tag[] | undefined;
  style?: StyleProp<TextStyle>;
}

/** Short labels next to the name of a bot. */
export const Tags = ({ tags, style }: Props) => {
  const toneStyles = useStyle(styles);
  // Texts serve as keys, so they must differ within a bot. The tone comes last: its colour
  // overrides one from `style`, while `plain` keeps it.
  return tags?.map(({ text, tone = 'plain' }) => (
    <TagView key={text} style={[style, toneStyles[tone]]}>
      {text}
    </TagView>
  ));
};

const styles = createStyles((t) => ({
  plain: {},
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
