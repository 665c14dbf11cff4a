/*
 * Lays out a heading, an optional explanation and the given controls below each other, and keeps
 * no state of its own.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  title: string;
  /**
   * If undefined, no element is rendered, so the header has no gap below its title. An empty
   * string would still take up that gap.
   */
  text?: string;
  children: ReactNode;
}

/** Group of settings with a heading and an explanation. */
export const SettingsSection = ({ title, text, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {text !== undefined && <Text style={style.text}>{text}</Text>}
      </View>
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  section: { gap: 12 },
  header: { gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
}));
