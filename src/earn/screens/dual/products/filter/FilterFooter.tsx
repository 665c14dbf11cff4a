import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';

interface Props {
  productsNumber: number;
  resetPress: () => void;
  confirmPress: () => void;
}

/** Buttons of a filter panel. The main one shows the number of matching products. */
export const FilterFooter = ({ productsNumber: number, resetPress, confirmPress }: Props) => {
  const st = useStr();
  return (
    <View style={styles.row}>
      <VButton text={st('reset')} onPress={resetPress} style={styles.button} />
      <VButton
        type={VButtonType.primary}
        text={st('view_dual_products', { number })}
        disabled={number === 0}
        onPress={confirmPress}
        style={styles.button}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
});
