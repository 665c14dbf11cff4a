/*
 * Lays out a section with a heading and, below it, the text followed by the view.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  title: string;
  /**
   * Only undefined leaves out the text. An empty string still renders its element.
   */
  content?: string;
  /**
   * Elements of an array become children of the section itself, so its gap of 8 separates them,
   * too.
   */
  contentView?: ReactNode;
}

/** Section of the page about connections, with a text, a view, or both. */
export const NetworkDetectionItem = ({ title, content, contentView }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.item}>
      <Text style={style.title} role="heading">
        {title}
      </Text>
      {content !== undefined && <Text style={style.content}>{content}</Text>}
      {contentView}
    </View>
  );
};

const styles = createStyles((t) => ({
  item: { paddingHorizontal: 16, paddingTop: 16, gap: 8 },
  title: { fontSize: 16, fontWeight: '600', color: t.accent },
  content: { ...font.body, color: t.secondary },
}));
