/*
 * Tries homeAddress on made-up adapters, so the result doesn't depend on the machine's network.
 * The cases cover a routed address that wins and the fallbacks when it is missing or a tunnel's.
 */
import { expect, test } from 'vitest';
import { homeAddress } from './address';

const adapter = (address: string, mac = '02:00:00:00:00:01') => [
  { address, mac, family: 'IPv4' as const, internal: address === '127.0.0.1', netmask: '', cidr: null },
];
const lo = adapter('127.0.0.1');
const virtual = adapter('172.17.0.1');
const home = adapter('192.168.1.5');
/**
 * The zero `mac` makes homeAddress pass over this one while another is left.
 */
const tunnel = adapter('10.8.0.2', '00:00:00:00:00:00');

// `virtual` stands before `home`, so taking the first adapter would fail.
test.each([
  {
    name: 'past a virtual adapter',
    adapters: { lo, virtual, home },
    routed: '192.168.1.5',
    want: '192.168.1.5',
  },
  { name: 'beside a tunnel', adapters: { lo, tunnel, home }, routed: '10.8.0.2', want: '192.168.1.5' },
  { name: 'without a way out', adapters: { lo, tunnel, home }, routed: undefined, want: '192.168.1.5' },
  { name: 'with nothing else', adapters: { lo, tunnel }, routed: '10.8.0.2', want: '10.8.0.2' },
  { name: 'without a network', adapters: { lo }, routed: undefined, want: undefined },
])('televisions find this machine $name', ({ adapters, routed, want }) => {
  expect(homeAddress(adapters, routed)).toBe(want);
});
