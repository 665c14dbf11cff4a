import type { ComponentProps, ReactNode } from 'react';
import { View } from 'react-native';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { PriceInput } from '@/market/views/pair/pairInputs';

/** Field with its error text. */
export const FieldWithError = ({ problem, children }: { problem?: string; children: ReactNode }) => (
  <View style={{ gap: 8 }}>
    {children}
    <FieldProblem text={problem} />
  </View>
);

/** Price with its error text. */
export const PriceField = ({
  problem,
  ...input
}: ComponentProps<typeof PriceInput> & { problem?: string }) => (
  <FieldWithError problem={problem}>
    <PriceInput {...input} isError={problem !== undefined} />
  </FieldWithError>
);
