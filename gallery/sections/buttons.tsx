import { StyleSheet, View } from 'react-native';
import { VButton, VButtonType } from '@/trade_ui';
import { Example, Examples } from '../GalleryPage';

export default function Buttons() {
  return (
    <Examples>
      <Example name="VButton">
        <VButton type={VButtonType.primary} text="Withdraw 0.5 BTC" onPress={() => {}} />
        <VButton type={VButtonType.primary} text="Withdraw 0.5 BTC" disabled />
        <VButton type={VButtonType.primary} text="Withdraw 0.5 BTC" loading />
        <View style={styles.row}>
          <VButton type={VButtonType.cancel} text="Cancel" style={styles.half} />
          <VButton type={VButtonType.primary} text="A rather long way of saying yes" style={styles.half} />
        </View>
        <VButton type={VButtonType.close} text="" />
      </Example>
    </Examples>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 12 }, half: { flex: 1 } });
