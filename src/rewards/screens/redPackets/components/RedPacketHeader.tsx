/*
 * Lays out a back button, a title and an optional action in one row. Both sides are meant to be 48
 * points wide, which keeps the title in the middle. The row adds the top safe area inset itself,
 * so pages must not add it again.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { PageTitle } from '@/component/text/PageTitle';
import { packetColors } from './packetColors';

interface ActionProps {
  /**
   * Read out by screen readers, as the button shows just an icon.
   */
  label: string;
  icon: ReactNode;
  onPress: () => void;
}

export const RedPacketHeaderAction = ({ label, icon, onPress }: ActionProps) => (
  <TouchableOpacity aria-label={label} onPress={onPress} style={styles.button}>
    {icon}
  </TouchableOpacity>
);

/** Header of red packet pages, white on a colored background. `end`: a `RedPacketHeaderAction` beside the centered title. */
export const RedPacketHeader = ({ title, end }: { title: string; end?: ReactNode }) => {
  const st = useStr();
  const { top } = useSafeAreaInsets();
  // `||` rather than `??`, because a page may pass `false` when its condition for the action isn't
  // met; the empty view then keeps the title centered.
  return (
    <View style={[styles.bar, { marginTop: top }]}>
      <TouchableOpacity isQuick aria-label={st('common_back')} onPress={goBack} style={styles.button}>
        <BackArrow size={24} color={packetColors.white} />
      </TouchableOpacity>
      <PageTitle style={styles.title}>{title}</PageTitle>
      {end || <View style={styles.button} />}
    </View>
  );
};

const styles = StyleSheet.create({
  bar: { height: 48, flexDirection: 'row', alignItems: 'center' },
  button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1, fontSize: 16, fontWeight: '600', textAlign: 'center', color: packetColors.white },
});
