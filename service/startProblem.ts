/**
 * Translates an error met while starting into advice for whoever runs the service. The codes are
 * matched by their beginnings, so that the longer forms which SQLite gives them are covered too.
 */
export const isDiskFull = (code: string) => /^(?:SQLITE_FULL|ENOSPC)/.test(code);

type Settings = { dataDir: string; host: string | undefined; port: string };

/** One sentence for what keeps the service from starting and people can change, else null. */
export function startProblem(
  { code = '', syscall, path }: NodeJS.ErrnoException,
  { dataDir, host, port }: Settings,
): string | null {
  // This has to come first: EACCES from `listen` is about the port, while the same code further
  // down is about the folder.
  if (syscall === 'listen' || syscall === 'getaddrinfo' || code === 'ERR_SOCKET_BAD_PORT') {
    if (code === 'EADDRINUSE')
      return `Port ${port} is taken. Stop what uses it, or choose another one: PORT=4200 npm start`;
    if (code === 'EADDRNOTAVAIL' || code === 'ENOTFOUND')
      return `HOST has to be an address of this machine, and ${host} is none.`;
    if (code === 'EACCES')
      return `Port ${port} needs special rights. Choose one above 1023: PORT=4200 npm start`;
    return `PORT has to be a number up to 65535, and ${port} is none.`;
  }
  if (code.startsWith('SQLITE_BUSY')) return `Another Quenvix is running with the data in ${dataDir}.`;
  const isDamaged = /^SQLITE_(?:CORRUPT|NOTADB)/.test(code);
  // The lock file holds nothing worth keeping, so its advice is to remove it. It is checked before
  // the general case, which would blame `people.db`.
  if (isDamaged && path?.endsWith('in-use.db'))
    return `${path} is damaged. It only keeps a second service out: remove it, and start again.`;
  if (isDamaged)
    return `${dataDir}/people.db is damaged. It is kept as it is: put a copy from before in its place, or move it away to start anew.`;
  if (isDiskFull(code)) return `The disk that holds ${dataDir} is full.`;
  if (/^(?:SQLITE_(?:CANTOPEN|READONLY|PERM|IOERR)|EACCES|EPERM|EROFS|ENOTDIR|EEXIST)/.test(code))
    return `The data can't be kept in ${dataDir}: it has to be a folder that this user may read and write.`;
  // Null leaves the error to the caller, as no advice fits it.
  return null;
}
