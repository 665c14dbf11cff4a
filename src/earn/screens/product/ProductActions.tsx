import { createStyles, useStyle } from '@/base/theme/styles';
import { PageFooter } from '@/component/page/PageFooter';
import { isSoldOut } from '@/earn/products/earnKinds';
import { ProductButtons } from './ProductButtons';
import type { ProductProps } from './ProductPageConfig';

/** Footer with the buttons for investing and redeeming. */
export const ProductActions = ({ tag, product, userProduct }: ProductProps) => {
  const style = useStyle(styles);
  return (
    <PageFooter style={style.foot}>
      <ProductButtons
        tag={tag}
        product={product}
        holding={userProduct.holding}
        isSoldOut={isSoldOut(product, userProduct.quota)}
      />
    </PageFooter>
  );
};

const styles = createStyles(() => ({ foot: { flexDirection: 'row', gap: 12 } }));
