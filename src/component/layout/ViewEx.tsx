import { View, type ViewProps } from 'react-native';

/** A box that takes all that a view takes: cards are made of it. */
export const ViewEx = (props: ViewProps) => <View {...props} />;
