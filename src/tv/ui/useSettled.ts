import { useEffect, useState } from 'react';

/** What a value has been for a moment: while it changes in quick succession, the former one stays. */
export function useSettled<Value extends object | null>(value: Value, delayMs: number): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(setSettled, delayMs, value);
    return () => clearTimeout(timer);
  }, [value, delayMs]);
  return settled ?? value;
}
