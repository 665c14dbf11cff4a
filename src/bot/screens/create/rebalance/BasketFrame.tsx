import type { ComponentProps } from 'react';
import { FormFrame, FormHead } from '../pieces/FormFrame';

/** The form of a bot with several coins: the head of a single pair would only mislead. */
export const BasketFrame = (props: ComponentProps<typeof FormFrame>) => (
  <FormHead value={null}>
    <FormFrame {...props} />
  </FormHead>
);
