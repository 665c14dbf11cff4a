import { Pressable, Text } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';

interface Props {
  title: string;
  onPress: () => void;
  /** Work is under way, or something is missing still. */
  isDisabled?: boolean;
}

/** The one thing to do next on a page. */
export const MainButton = ({ title, onPress, isDisabled = false }: Props) => {
  const style = useStyle(styles);
  return (
    <Pressable
      role="button"
      disabled={isDisabled}
      onPress={onPress}
      style={({ pressed }) => [style.button, pressed && style.pressed, isDisabled && style.disabled]}
    >
      <Text style={style.title}>{title}</Text>
    </Pressable>
  );
};

const styles = createStyles((t) => ({
  button: {
    height: 48,
    paddingHorizontal: 24,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.velkor,
  },
  pressed: { opacity: 0.8 },
  disabled: { opacity: 0.5 },
  title: { fontSize: 16, fontWeight: '600', color: '#FFFFFF' },
}));
