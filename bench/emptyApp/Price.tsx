import { useEffect, useState } from 'react';
import { Text } from 'react-native';

/** A plain price that changes once a second. The benchmark compares the idle work of the app's pages with this one. */
export default function Price() {
  const [price, setPrice] = useState(60_000);
  useEffect(() => {
    const timer = setInterval(() => setPrice((last) => last + 1), 1000);
    return () => clearInterval(timer);
  }, []);
  return <Text>{price}</Text>;
}
