import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { isIP } from 'node:net';
import { join } from 'node:path';
import selfsigned from 'selfsigned';

const LIFE_MS = 10 * 365 * 86_400_000;

/** The file with the service's own certificate for an address, and its key; made at the first start there. */
export async function certificateFile(dataDir: string, host: string): Promise<string> {
  const file = join(dataDir, `${host.replace(/[:/\\]/g, '-')}.pem`);
  if (existsSync(file)) return file;
  mkdirSync(dataDir, { recursive: true });
  const made = await selfsigned.generate([{ name: 'commonName', value: 'Quenvix' }], {
    algorithm: 'sha256',
    notAfterDate: new Date(Date.now() + LIFE_MS),
    extensions: [
      { name: 'subjectAltName', altNames: [isIP(host) ? { type: 7, ip: host } : { type: 2, value: host }] },
    ],
  });
  writeFileSync(`${file}.tmp`, made.private + made.cert, { mode: 0o600, flush: true });
  renameSync(`${file}.tmp`, file); // whole, or not there
  return file;
}

export function readCertificate(file: string): { key: Buffer; cert: Buffer } {
  const pem = readFileSync(file);
  return { key: pem, cert: pem };
}
