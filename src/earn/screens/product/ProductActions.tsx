import { createStyles, useStyle } from '@/base/theme/styles';
import { PageFooter } from '@/component/page/PageFooter';
import { isSoldOut } from '@/earn/products/earnKinds';
import { ProductButtons } from './ProductButtons';
import type { ProductProps } from './ProductPageConfig';

/** Footer with the buttons for investing and redeeming. */
export const ProductActions = ({ tag, product, userProduct }: ProductProps) => {
  const style = useStyle(styles);
  return (
    <PageFooter style={style.footer}>
      <ProductButtons
        tag={tag}
        product={product}
        holding={userProduct.holding}
        isSoldOut={isSoldOut(product, userProduct.quota)}
      />
    </PageFooter>
  );
};

const styles = createStyles(() => ({ footer: { flexDirection: 'row', gap: 12 } }));
