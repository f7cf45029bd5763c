package com.tovi.backoffice.clock

import android.app.Notification
import android.app.NotificationChannel
import android.app.NotificationManager
import android.app.PendingIntent
import android.app.Service
import android.content.Context
import android.content.Intent
import android.os.Build
import android.os.IBinder
import android.os.PowerManager

/** While it runs, with its notice, the phone halts neither the app nor, with the screen off, the processor. */
class ClockService : Service() {
  private var wakeLock: PowerManager.WakeLock? = null

  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    try {
      startForeground(1, createNotice(intent?.getStringExtra(NOTICE) ?: ""))
    } catch (error: IllegalStateException) { // the app has just left the front: the clock asks again when it is back
      stopSelf()
      return START_NOT_STICKY
    }
    if (wakeLock == null) {
      val powerManager = getSystemService(Context.POWER_SERVICE) as PowerManager
      wakeLock = powerManager.newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "$packageName:clock").apply { acquire() }
    }
    return START_NOT_STICKY // without the app there is nothing to keep awake
  }

  override fun onDestroy() {
    wakeLock?.release()
    super.onDestroy()
  }

  private fun createNotice(text: String): Notification {
    val launchIntent = packageManager.getLaunchIntentForPackage(packageName)
    return createBuilder(text)
      .setSmallIcon(R.drawable.clock_notice)
      .setContentTitle(text)
      .setContentIntent(launchIntent?.let { PendingIntent.getActivity(this, 0, it, PendingIntent.FLAG_IMMUTABLE) })
      .setOngoing(true)
      .build()
  }

  @Suppress("DEPRECATION")
  private fun createBuilder(text: String): Notification.Builder {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return Notification.Builder(this)
    val manager = getSystemService(Context.NOTIFICATION_SERVICE) as NotificationManager
    manager.createNotificationChannel(NotificationChannel(CHANNEL, text, NotificationManager.IMPORTANCE_LOW))
    return Notification.Builder(this, CHANNEL)
  }

  companion object {
    const val NOTICE = "notice"
    private const val CHANNEL = "clock"
  }
}
