/*
 * Describes the bodies that go to and come from the account and device-linking routes. A schema
 * and the type inferred from it share a name, the one usable at run time and the other for the
 * compiler, so a changed field reaches both at once. New passwords go through the stricter
 * `Password`, while fields for an existing password have looser limits of their own.
 */
import { z } from 'zod';
import { dateTime, Platform } from './common';

export const DeviceRegisterReq = z.object({
  deviceKey: z.string().min(8).max(128),
  platform: Platform,
  model: z.string().max(120).optional(),
  name: z.string().max(60).optional(),
  locale: z.string().max(10).optional(),
  hardwareId: z.string().max(128).optional(),
});
export type DeviceRegisterReq = z.infer<typeof DeviceRegisterReq>;

export const AuthSession = z.object({
  token: z.string(),
  deviceId: z.string(),
  /** Null while nobody has signed in on the device. */
  userId: z.string().nullable(),
  email: z.string().nullable(),
  hasPassword: z.boolean().optional(),
});
export type AuthSession = z.infer<typeof AuthSession>;

const Email = z.email().max(254);
/**
 * Lengths from 8 to 128 pass, both ends included; registration, reset and the new half of a change
 * share it.
 */
export const Password = z.string().min(8).max(128);
const MailedCode = z.string().min(4).max(8);

/**
 * A password of 5 characters passes here though `Password` refuses it; an empty one fails.
 */
export const LoginReq = z.object({ email: Email, password: z.string().min(1).max(128) });
export type LoginReq = z.infer<typeof LoginReq>;

export const GoogleSignInReq = z.object({ idToken: z.string().min(20).max(4096) });

export const RegisterStartReq = z.object({
  email: Email,
  password: Password,
  locale: z.string().min(2).max(8).optional(),
});
export const RegisterStartRes = z.object({ ok: z.literal(true), expiresAt: dateTime });
export type RegisterStartRes = z.infer<typeof RegisterStartRes>;
export const RegisterVerifyReq = z.object({ email: Email, code: MailedCode });

export const PasswordForgotReq = z.object({ email: Email });
export const PasswordResetReq = z.object({ email: Email, code: MailedCode, newPassword: Password });
export const PasswordChangeReq = z.object({ currentPassword: z.string().max(128), newPassword: Password });
export const AccountDeleteReq = z.object({ password: z.string().max(128) });

export const LinkClaimReq = z.object({ code: z.string().min(4).max(12) });
export const LinkCodeRes = z.object({ code: z.string(), expiresAt: dateTime, url: z.string() });
export type LinkCodeRes = z.infer<typeof LinkCodeRes>;

export const LinkedDeviceDto = z.object({
  id: z.string(),
  platform: z.string(),
  model: z.string().nullable(),
  name: z.string().nullable(),
  createdAt: dateTime,
  lastSeenAt: dateTime,
  current: z.boolean(),
});
export type LinkedDeviceDto = z.infer<typeof LinkedDeviceDto>;

/**
 * `used` may be 0, `max` has to be at least 1, and fractions are refused for both.
 */
export const LinkedDevicesRes = z.object({
  devices: z.array(LinkedDeviceDto),
  used: z.int().min(0),
  max: z.int().positive(),
});
export type LinkedDevicesRes = z.infer<typeof LinkedDevicesRes>;
