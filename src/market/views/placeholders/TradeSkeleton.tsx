import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * Sizes of the loaded pages. `bar`: height of the header with the pair. `fields`: heights of the form's fields, from top to
 * bottom. `height`: that of the whole form. `book`: width of the order book.
 */
const forms = {
  spot: { bar: 44, gap: 12, fields: { side: 36, type: 36, price: 44, amount: 44 }, height: 424, book: '40%' },
  futures: { bar: 88, gap: 8, fields: { side: 36, type: 32, amount: 44 }, height: 370, book: '41.5%' },
} as const;

const orders = Array.from({ length: 12 }, (_, index) => index);

/** Placeholder for a trade page with a form next to an order book. */
export const TradeSkeleton = ({ kind }: { kind: keyof typeof forms }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { bar, gap, fields, height, book } = forms[kind];
  return (
    <View role="status" aria-label={st('common_loading')} style={[style.page, { gap }]}>
      <View style={{ height: bar, paddingTop: 8 }}>
        <View style={[style.shape, { width: 128, height: 28 }]} />
      </View>
      <View style={style.columns}>
        <View style={[style.form, { gap, height }]}>
          {Object.entries(fields).map(([field, size]) => (
            <View key={field} style={[style.shape, { height: size }]} />
          ))}
          <View style={[style.shape, style.button]} />
        </View>
        <View style={{ width: book }}>
          {orders.map((order) => (
            <View key={order} style={style.order}>
              <View style={[style.shape, style.price]} />
              <View style={[style.shape, style.amount]} />
            </View>
          ))}
        </View>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, paddingHorizontal: 16, backgroundColor: t.bg },
  columns: { flexDirection: 'row', gap: 12 },
  form: { flex: 1 },
  button: { height: 48, marginTop: 'auto' },
  order: { height: 24, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  price: { width: 56, height: 12, borderRadius: corner.tag },
  amount: { width: 40, height: 12, borderRadius: corner.tag },
  shape: { borderRadius: corner.control, backgroundColor: t.fill },
}));
